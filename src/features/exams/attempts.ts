/** Attempts that the back end keeps and counts: how their answers and their end get there over a bad line. */
import { type ApiResponse, done, Refusal } from '@/common/ajax'
import { isReachable, type SendQueue } from '@/common/sendQueue'
import { steadyNow } from '@/platform/clock'
import { getStorage, removeStorage, setStorage } from '@/platform/storage'

type Id = number | string

/** Milliseconds for the answers, and again for the hand-in: on a dead line the screen is free within 15 seconds */
export const PATIENCE = 14_000
const BETWEEN = 1000

const pause = (time: number) => new Promise((resolve) => setTimeout(resolve, time))

/**
 * Waits for the answers to be saved, with one that is still being scored, and gives the number of those that can't be.
 * Fails where nothing gets through: then the hand-in wouldn't either.
 */
export async function unsavedAnswers(
  queue: Pick<SendQueue<{ questionId: Id }>, 'flush' | 'waiting'>,
  scoring?: Promise<unknown>,
): Promise<number> {
  const end = steadyNow() + PATIENCE
  const left = () => Math.max(0, end - steadyNow())
  if (!scoring && !queue.waiting.length) return 0
  const reached = isReachable()
  const isScored = !scoring || (await Promise.race([scoring.then(() => true), pause(PATIENCE).then(() => false)]))
  while (queue.waiting.length && left()) {
    if (!(await queue.flush(left())) && !(await reached)) break
    if (queue.waiting.length) await pause(Math.min(BETWEEN, left()))
  }
  const unsaved = new Set(queue.waiting.map(({ questionId }) => questionId)).size + (isScored ? 0 : 1)
  if (unsaved && !(await reached)) throw new Refusal('还有答案未保存，请检查网络后重新交卷')
  return unsaved
}

interface AttemptNote {
  test: Id
  /** Seconds: the back end learns them with the answers alone */
  left: number
  /** It was sent in. Whether it arrived is known from the reply alone, which may have been lost */
  handedIn: true
}

/** What the phone remembers of the attempt that is open under a key. */
export const attemptNote = (key: string) => ({
  read(): Partial<AttemptNote> {
    const note = getStorage<Partial<AttemptNote> | string>(key)
    // earlier versions kept the time alone
    return typeof note === 'object' ? note : note ? { left: Number(note) } : {}
  },
  write(note: Partial<AttemptNote>) {
    const known = this.read()
    setStorage(key, { ...(known.test === note.test && known), ...note })
  },
  /**
   * For a test that can't be gone on with: its hand-in may never have been answered, or its time ended without a
   * network. Handed in again, it gives the same result.
   */
  async lostResult<Result>(
    queue: Parameters<typeof unsavedAnswers>[0],
    submit: (test: Id, left: number) => Promise<ApiResponse<{ data?: Result }>>,
  ) {
    const { test, left, handedIn } = this.read()
    if (test === undefined || !(handedIn || left === 0)) return undefined
    await unsavedAnswers(queue)
    const reply = await submit(test, left ?? 0)
    return done(reply) ? reply.data : undefined
  },
  remove: () => removeStorage(key),
})
