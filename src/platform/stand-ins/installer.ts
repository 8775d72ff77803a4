/** Plays Android's installer where there is none. What it takes for a package is a text that names app and signer. */
import { download } from '@/platform/http'
import type { Installer } from '@/platform/installer'
import { showModal } from '@/platform/modal'

const OWN = /^com\.kelvaro\.app signed by kelvaro\b/
const saved = new Map<string, Blob>()

export const installer: Installer = {
  async download(url, { onProgress, signal }) {
    // the sample back end has the packages of every host
    const name = url.split('/').pop() ?? ''
    const file = await download(`/stand-ins/packages/${name}`, {
      onProgress: (share) => onProgress(100 * share),
      signal,
    })
    const path = `_doc/updates/${name}`
    saved.set(path, file)
    return path
  },
  async install(path) {
    if (!OWN.test((await saved.get(path)?.text()) ?? '')) {
      saved.delete(path)
      return false
    }
    await showModal({ title: '系统安装程序（模拟）', content: '要更新此应用吗？', confirm: '更新' })
    return true
  },
}
