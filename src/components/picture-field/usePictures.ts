import { computed, onScopeDispose, reactive, watch } from 'vue'
import { $solveImage } from '@/common/pictures'
import { useToast } from '@/common/submitOnce'
import { untilSessionEnd } from '@/common/token'
import { type UploadTarget, uploadPicture } from '@/common/uploadPicture'
import { releaseAddress } from '@/platform/files'
import { addressOfFile, shrinkPicture } from '@/platform/pictures'
import { toast as tell } from '@/platform/toast'

/** File, state and address stay together: whoever removes a picture removes all of it. */
export interface Picture {
  id: number
  /** What the screen shows: the file itself, or the address it came with */
  shown: string
  state: 'waiting' | 'sending' | 'failed' | 'sent'
  /** How much of it has been sent, from 0 to 1 */
  share: number
  /** Empty until it has been sent */
  address: string
  file?: File
  giveUp: AbortController
}

const AT_ONCE = 2
let nextId = 1

/** Pictures on their way to the image host, two at a time, in the order in which they were chosen. */
export function usePictures(
  { limit, target }: { limit: number; target: UploadTarget },
  changed: (addresses: string[]) => void,
) {
  const toast = useToast()
  const pictures = reactive<Picture[]>([])
  let gone = false

  const inState = (...states: Picture['state'][]) => pictures.filter(({ state }) => states.includes(state))
  const busy = computed(() => inState('waiting', 'sending').length > 0)
  const addresses = computed(() => inState('sent').map(({ address }) => address))

  const make = (parts: Partial<Picture>) =>
    reactive<Picture>({
      id: nextId++,
      shown: '',
      state: 'waiting',
      share: 0,
      address: '',
      giveUp: new AbortController(),
      ...parts,
    })

  async function send(picture: Picture & { file: File }): Promise<void> {
    picture.state = 'sending'
    picture.share = 0
    const { signal } = picture.giveUp
    const onProgress = (share: number) => {
      picture.share = share
    }
    try {
      const small = await shrinkPicture(picture.file)
      picture.address = (!signal.aborted && (await uploadPicture(small, target, { onProgress, signal }))) || ''
    } catch (error) {
      console.error(error)
      toast('无法读取这张图片，请换一张')
    }
    picture.state = picture.address ? 'sent' : 'failed'
    if (signal.aborted) return
    if (picture.address) changed(addresses.value)
    sendNext()
  }

  function sendNext(): void {
    for (const picture of inState('waiting').slice(0, AT_ONCE - inState('sending').length)) {
      void send(picture as Picture & { file: File })
    }
  }

  function retry(failed = inState('failed')): void {
    for (const picture of failed) picture.state = 'waiting'
    sendNext()
  }

  function drop(picture: Picture): void {
    picture.giveUp.abort()
    if (picture.file) releaseAddress(picture.shown)
  }

  onScopeDispose(() => {
    gone = true
    for (const picture of pictures.splice(0)) drop(picture)
  })

  return {
    pictures,
    /** Some have yet to be sent, or to be sent again */
    unsent: computed(() => pictures.some(({ state }) => state !== 'sent')),

    /**
     * Takes up the addresses of a loaded record, all of them: what isn't shown would be lost as it is saved. What the user
     * has chosen meanwhile stays, and goes before them.
     */
    show(given: string[]): void {
      if (given.join() === addresses.value.join()) return
      const loaded = given.map((address) => make({ address, shown: $solveImage(address), state: 'sent' }))
      const kept = [...loaded, ...inState('waiting', 'sending', 'failed')].slice(-Math.max(limit, loaded.length))
      for (const picture of pictures.splice(0, pictures.length, ...kept)) if (picture.state === 'sent') drop(picture)
    },
    add(files: File[]): void {
      pictures.push(...files.map((file) => make({ file, shown: addressOfFile(file) })))
      sendNext()
    },
    retry: (picture: Picture) => retry([picture]),
    remove(picture: Picture): void {
      pictures.splice(pictures.indexOf(picture), 1)
      drop(picture)
      if (picture.address) changed(addresses.value)
      sendNext()
    },
    /**
     * Waits for all pictures, those that failed tried once more. Gives the addresses in the order chosen; nothing
     * when one has failed again, of which the user has been told, or when they have left meanwhile: that `words` tell.
     */
    async settled(words = '图片未上传完，内容未提交'): Promise<string[] | undefined> {
      const session = untilSessionEnd()
      retry()
      await new Promise<void>((resolve) => {
        if (!busy.value) return resolve()
        const stop = watch(busy, () => {
          stop()
          resolve()
        })
      })
      if (gone && !session.aborted) tell(words, { duration: 2000 })
      return gone || inState('failed').length ? undefined : addresses.value
    },
  }
}
