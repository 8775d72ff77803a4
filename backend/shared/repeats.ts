/** A call that comes again, as its reply got lost on the way: it is answered as the first time, and nothing is done twice. */
import type { Call } from './server.ts'
import { stored } from './stored.ts'

const replies = stored('replies by key', () => new Map<string, Promise<unknown>>())

const isRefusal = (reply: unknown) => Number((reply as { code?: unknown } | undefined)?.code) >= 400

/** The app gives one key to all tries of the same deed. A refusal isn't kept: its reason may be gone by then. */
export async function answerOnce({ account, body }: Call, answer: () => unknown): Promise<unknown> {
  if (!account || !body?.request_id) return answer()
  const key = `${account.id} ${body.request_id}`
  // the first one may still be at work
  const reply = replies.get(key) ?? Promise.resolve().then(answer)
  replies.set(key, reply)
  const isDone = await reply.then((given) => given !== undefined && !isRefusal(given)).catch(() => false)
  if (!isDone) replies.delete(key)
  return reply
}
