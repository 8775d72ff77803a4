/** What an earlier run of the app has left. */
import { getNotes } from '@/common/notes'
import type { SendQueue } from '@/common/sendQueue'
import { userId } from '@/common/session'
import { signUpPayment } from '@/features/training/routes'
import { givenAddress } from '@/platform/address'
import { getStorage, removeStorage, storageKeys } from '@/platform/storage'

type Open = (list?: string) => Pick<SendQueue<unknown>, 'flush'>

/** By the beginning of their keys; most users never have any, so none of this is loaded before */
const kinds: Record<string, () => Promise<Open>> = {
  englishAnswers: async () => (await import('@/features/english/chapterAnswers')).chapterAnswers,
  englishErrors: async () => (await import('@/features/english/chapterAnswers')).wrongAnswers,
  englishTest: async () => (await import('@/features/english/api')).testAnswerQueue,
  wordScores: async () => (await import('@/features/english/wordApi')).wordScores,
  aiAnswers: async () => (await import('@/features/assistant/exchanges')).unsavedAnswers,
  boughtGoods: async () => (await import('@/features/shop/boughtGoods')).boughtGoods,
  deletedNotes: async () => (await import('@/features/review/cloudNotes')).deletedNotes,
  classTest: async () => (await import('@/features/exams/api')).classAnswers,
}

/** What it could not send is sent once its user is there, whichever page is open. */
export async function sendLeftovers(): Promise<void> {
  if (userId() === '') return
  for (const key of storageKeys()) {
    const [name = '', owner, ...list] = key.split('_')
    const load = kinds[name]
    // beside the queues of class papers stands the time that was left
    if (!load || owner !== String(userId()) || !Array.isArray(getStorage(key))) continue
    const open = await load()
    void open(list.length ? list.join('_') : undefined).flush()
  }
  if (!getNotes().some(({ unsent }) => unsent)) return
  const { sendWaitingNotes } = await import('@/features/review/cloudNotes')
  // a note that is refused each time is no news on whatever page is open
  await sendWaitingNotes({ quiet: true })
}

/** Identity numbers on their way from a form to its payment, where the app was killed. A browser may load that page again. */
export function dropLeftovers(): void {
  removeStorage('formData')
  if (!givenAddress().startsWith(signUpPayment)) for (const key of ['payuser', 'weikuanInfo']) removeStorage(key)
}
