import { onScopeDispose, reactive } from 'vue'
import { attempt } from '@/common/ajax'
import { useToast } from '@/common/submitOnce'
import { uploadPicture } from '@/common/uploadPicture'
import { choosePictures } from '@/components/picture-field/choosePictures'
import { releaseAddress } from '@/platform/files'
import { addressOfFile, shrinkPicture } from '@/platform/pictures'
import { readCard } from './api'
import type { CardData } from './identity'

/** One side of an identity card: its picture, where that was sent, and what could be read of it. */
export function useCardSide(read: (card: CardData) => void = () => {}) {
  const toast = useToast()
  const side = reactive({ shown: '', address: '', card: {} as CardData, busy: false })
  const release = () => side.shown && releaseAddress(side.shown)
  onScopeDispose(release)
  let latest = 0
  let settled = Promise.resolve()

  async function send(file: File, isLatest: () => boolean): Promise<void> {
    const address = await uploadPicture(await shrinkPicture(file))
    const reply = address && isLatest() ? await attempt(readCard(address)) : undefined
    if (!isLatest()) return
    side.address = address ?? ''
    if (!reply?.data) return
    side.card = reply.data
    read(reply.data)
  }

  async function choose(): Promise<void> {
    const [file] = await choosePictures()
    if (!file) return
    latest += 1
    const turn = latest
    const isLatest = () => turn === latest
    release()
    Object.assign(side, { shown: addressOfFile(file), address: '', card: {}, busy: true })
    settled = send(file, isLatest)
      .catch((error) => {
        console.error(error)
        if (isLatest()) toast('无法读取这张图片，请换一张')
      })
      .finally(() => {
        if (isLatest()) side.busy = false
      })
  }
  return { side, choose, settled: () => settled }
}
