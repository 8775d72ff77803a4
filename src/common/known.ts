import { shallowRef } from 'vue'
import { type Route, untilLeft } from '@/platform/pageStack'
import { whileLoading, whileSlow } from '@/platform/toast'
import { tellFailure } from './ajax'
import { inTime } from './network'
import { sentFrom } from './submitOnce'

/**
 * What a tap needs to know before it can go on: `const classes = await waitFor(findClasses); if (!classes) return`.
 * Gives nothing where the user has left meanwhile, or has been told of a failure, 15 seconds of silence among them: they
 * stay where they are.
 */
export function waitFor<Answer>(ask: () => Promise<Answer>, { blocks = true } = {}): Promise<Answer | undefined> {
  const work = async (left: AbortSignal) => {
    try {
      const answer = await inTime(ask(), left)
      return left.aborted ? undefined : answer
    } catch (error) {
      if (!left.aborted) tellFailure(error)
      return undefined
    }
  }
  return blocks ? whileLoading('加载中', work) : whileSlow(work(untilLeft()))
}

/**
 * The record that the form at `form` is to change, read at the tap: what the page shows may be older than a change that
 * the user has just sent from there.
 */
export const readForForm = <Answer>(form: Route, read: () => Promise<Answer>): Promise<Answer | undefined> =>
  waitFor(
    async () => {
      await sentFrom(form)
      return read()
    },
    { blocks: false },
  )

/**
 * A value that comes from the back end, with a tap that depends on it. Until it is known, `value` is undefined, which is
 * neither none nor 0: the screen shows "--", and a tap takes `await settled()`, which waits as above. `ask` is told what was
 * known, and whether it is asked in the background, where a failure is nobody's news.
 */
export function useKnown<Value>(ask: (known: Value | undefined, quiet: boolean) => Promise<Value>) {
  const value = shallowRef<Value>()
  let asked: Promise<Value> | undefined

  function request(quiet: boolean): Promise<Value> {
    const turn: Promise<Value> = ask(value.value, quiet).then((answer) => {
      if (turn === asked) value.value = answer
      return answer
    })
    asked = turn
    const over = () => {
      if (turn === asked) asked = undefined
    }
    turn.then(over, over)
    return turn
  }

  /** Asks anew in the background. Where that fails, what was known still holds. */
  async function refresh(): Promise<void> {
    await request(true).catch((error) => console.error('not known', error))
  }

  async function settled(): Promise<Value | undefined> {
    if (!asked && value.value !== undefined) return value.value
    return waitFor(async () => {
      const answer = await asked?.catch(() => value.value)
      return answer === undefined ? request(false) : answer
    })
  }
  return { value, refresh, settled }
}

/** A count for the screen: 0 only where the record has come. */
export const countIn = <Fields extends object>(record: Fields | undefined, field: keyof Fields) =>
  record ? (record[field] ?? 0) : '--'
