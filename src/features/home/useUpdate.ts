/** The newer version that the home tab offers, until it is in the phone's hands. */
import { onScopeDispose, ref } from 'vue'
import { useToast } from '@/common/submitOnce'
import { findInstaller, type Installer } from '@/platform/installer'
import { getStorage, removeStorage, setStorage } from '@/platform/storage'
import { whileLoading } from '@/platform/toast'
import { openDownload, type VersionInfo } from './versions'

/**
 * Holds the path of the downloaded package between `fetchPackage` and `installUpdate`.
 */
const SAVED = 'updateFilePath'

export function useUpdate(version: VersionInfo) {
  const toast = useToast()
  const offering = ref(true)
  /** From the tap until the package has arrived; the offer stands until its first per cent */
  const fetching = ref(false)
  /** From the tap until the phone's installer has gone, too */
  const updating = ref(false)
  const isShowProgress = ref(false)
  const progress = ref(0)

  // Replaced for each download, since an aborted controller stays aborted. `giveUp` reads the
  // variable when called and so reaches the current one.
  let line = new AbortController()
  const giveUp = () => line.abort()
  onScopeDispose(giveUp)

  function closeUpdate() {
    offering.value = false
    giveUp()
  }

  function onProgress(percent: number) {
    // Up to 1 per cent the offer stays in view. Reports that arrive after giving up must not bring
    // the progress back.
    if (percent <= 1 || line.signal.aborted) return
    offering.value = false
    isShowProgress.value = true
    progress.value = Math.floor(percent)
  }

  // True only where the package has arrived and nobody gave up meanwhile; only then does `update`
  // go on to install.
  async function fetchPackage(installer: Installer, url: string): Promise<boolean> {
    line = new AbortController()
    const { signal } = line
    fetching.value = true
    try {
      setStorage(SAVED, await installer.download(url, { onProgress, signal }))
      offering.value = false
      return !signal.aborted
    } catch (error) {
      console.log('update', error)
      // Whoever gave up gets no message, and the offer is not put back.
      if (signal.aborted) return false
      toast('新版本下载失败，请稍后再试', { duration: 2000 })
      // `onProgress` may have taken the offer away, so it returns for another try.
      offering.value = true
      return false
    } finally {
      fetching.value = false
      isShowProgress.value = false
    }
  }

  async function installUpdate(installer: Installer): Promise<void> {
    const path = getStorage<string>(SAVED)
    if (!path) return
    try {
      // A false answer deletes the stored path, whereas an error below leaves it in place.
      if (await whileLoading('正在安装更新...', () => installer.install(path))) return
      removeStorage(SAVED)
      toast('安装包未通过校验，已删除', { duration: 2000 })
    } catch (error) {
      console.log('update', error)
      toast('安装失败，请稍后再试', { duration: 2000 })
    }
  }

  async function update() {
    // A second tap is ignored until the first has run its course, installation included.
    if (updating.value) return
    updating.value = true
    try {
      const installer = await findInstaller()
      if (installer && version.apkUrl) {
        if (await fetchPackage(installer, version.apkUrl)) await installUpdate(installer)
      } else {
        // Without an installer or a package address, the phone's browser or store takes over.
        offering.value = false
        openDownload(version)
      }
    } finally {
      updating.value = false
    }
  }

  return { offering, fetching, updating, isShowProgress, progress, update, closeUpdate, giveUp }
}
