import { networkType } from '@/platform/device'
import { untilLeft } from '@/platform/pageStack'
import { toast } from '@/platform/toast'
import { Refusal } from './ajax'

/** Whether the phone has a network at all; not whether the back end can be reached. */
export async function checkNetwork(): Promise<boolean> {
  try {
    return (await networkType()) !== 'none'
  } catch {
    return false
  }
}

/** Asked at the tap that needs the network; tells the user when there is none. */
export async function requireNetwork(refusal = '请检查网络后重试'): Promise<boolean> {
  const online = await checkNetwork()
  if (!online) toast(refusal)
  return online
}

/** Milliseconds: what counts as at once, and how long the user waits for what the phone can't answer */
const AT_ONCE = 2000
const AT_MOST = 15_000

/** Requests that have outlasted their time. While there is one, the next isn't waited for either. */
const hanging = new Set<Promise<unknown>>()

const LATE = 'no reply in time'
/** Whoever has `left` by then isn't told of it. */
const timeOut = (time: number, left?: AbortSignal) =>
  new Promise<never>((_, reject) =>
    setTimeout(() => reject(left?.aborted ? new Refusal(LATE, { told: true }) : new Error(LATE)), time),
  )

/** Fails where the answer keeps the user waiting for too long. What was asked may still be done. */
export const inTime = <Answer>(answer: Promise<Answer>, left = untilLeft(), time = AT_MOST): Promise<Answer> =>
  Promise.race([answer, timeOut(time, left)])

/**
 * For what both the back end and the phone may know. On most ships the phone is connected, and the network leads
 * nowhere: so the back end is asked, and where it doesn't answer at once, or fails, `recall` gives what the phone has.
 * Where that is nothing, the back end has a little longer. Without a network only the phone is asked.
 */
export async function askOrRecall<Answer>(
  ask: () => Promise<Answer>,
  recall: () => Promise<Answer | undefined>,
  patience = AT_ONCE,
): Promise<Answer | undefined> {
  const left = untilLeft()
  if (!(await checkNetwork())) return recall()
  const reply = ask()
  try {
    return await Promise.race([reply, timeOut(hanging.size ? 0 : patience)])
  } catch {
    hanging.add(reply)
    const settle = () => hanging.delete(reply)
    reply.then(settle, settle)
    return (await recall()) ?? inTime(reply, left)
  }
}
