import { getCurrentScope, ref, shallowRef, watch } from 'vue'
import { onPage } from '@/platform/page'
import { quietly, type Route, refreshPage, untilLeft } from '@/platform/pageStack'
import { whileLoading, whileSlow } from '@/platform/toast'
import { type Accepted, tellFailure } from './ajax'
import { askOrRecall, inTime } from './network'
import { sentFrom } from './submitOnce'

/**
 * What a tap needs to know before it can go on: `const classes = await waitFor(findClasses); if (!classes) return`.
 * Gives nothing where the user has left meanwhile, or has been told of a failure, 15 seconds of silence among them: they
 * stay where they are.
 */
export function waitFor<Answer>(
  ask: () => Promise<Answer & Accepted>,
  { blocks = true } = {},
): Promise<Answer | undefined> {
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
export const readForForm = <Answer>(form: Route, read: () => Promise<Answer & Accepted>): Promise<Answer | undefined> =>
  waitFor(
    async () => {
      await sentFrom(form)
      return read()
    },
    { blocks: false },
  )

/** Milliseconds until what couldn't be read again is tried by itself, twice as many with each miss */
const FIRST_PAUSE = 3000

export interface KnownOptions {
  /** Not before the first call of `restart()` or `refresh()`, in place of at once */
  start?: 'call'
  /** Never again once it is known, as what fills a form, or is counted by its readers */
  readOnce?: boolean
  /** Whether it is in sight: what stands behind another tab is read, and read again, only once that opens */
  seen?: () => boolean
  /** Has to end before each call, as what another form may still be sending. Awaited in `ask`, it would make the call loud */
  after?: () => Promise<unknown>
}

/**
 * What only the back end can say: `const { value: profile, settled } = useKnown(readProfile)`. `useRecord` and `usePaged` are
 * made of it. The answer to the last call counts, in whatever order they come. What is known stays while it is read again,
 * and where that fails, of which nobody hears, it is tried again by itself. `ask` is told what is known. A reply that it
 * gives has to be `accepted`, as a refusal would else be known.
 */
export function useKnown<Value>(
  ask: (known: Value | undefined) => Promise<Value & Accepted>,
  { start, readOnce, seen = () => true, after }: KnownOptions = {},
) {
  /** Undefined until it is known, which is neither none nor 0: the screen shows "--" */
  const value = shallowRef<Value>()
  /** `ready` once the value answers what is asked, also while that is read again */
  const status = ref<'waiting' | 'loading' | 'ready' | 'failed'>('waiting')
  /** Why the last call brought nothing */
  const failure = shallowRef<unknown>()
  /** The last call, until it is answered */
  const running = shallowRef<Promise<void>>()
  const scope = getCurrentScope()
  let later: ReturnType<typeof setTimeout> | undefined
  let misses = 0
  /** Counts the questions: an answer to an earlier one is none */
  let question = 0
  /** To be read, or read again, as soon as it is seen */
  let isDue = start !== 'call'

  /**
   * Asks in another way than `refresh()` does: for the next piece of a list, say. Quietly where something is known: a
   * failure would be taken for that of what the user has just done.
   */
  function read(call = ask, quiet = status.value === 'ready'): Promise<void> {
    clearTimeout(later)
    isDue = false
    if (status.value !== 'ready') status.value = 'loading'
    const asked = () => call(status.value === 'ready' ? value.value : undefined)
    const begin = () => (quiet ? quietly(asked) : asked())
    const asksFor = question
    const turn: Promise<void> = Promise.allSettled([after ? after().then(begin) : begin()]).then(([answer]) => {
      const isLast = turn === running.value
      if (isLast) running.value = undefined
      if (answer.status === 'fulfilled') {
        // where nothing is known yet, an earlier answer serves until the last is there
        if (isLast || (asksFor === question && status.value !== 'ready')) {
          failure.value = undefined
          value.value = answer.value
          status.value = 'ready'
          misses = 0
        }
      } else if (isLast) {
        console.error('not read', answer.reason)
        failure.value = answer.reason
        if (status.value !== 'ready') {
          value.value = undefined
          status.value = 'failed'
        } else if (!readOnce) {
          later = setTimeout(() => scope?.active !== false && refresh(), FIRST_PAUSE * 2 ** misses++)
        }
      }
      // whoever waits for it waits for the last
      return running.value
    })
    running.value = turn
    return turn
  }
  const refresh = () => read()

  /** Another question, or what has changed: the old value goes where the new one can't be read. */
  function restart(): Promise<void> {
    question += 1
    status.value = 'loading'
    return refresh()
  }

  /**
   * After a failure, by the user: the whole page is read again. What kept this away has mostly kept away what stands beside
   * it, which has no button of its own.
   */
  async function retry(): Promise<void> {
    refreshPage()
    await (running.value ?? refresh())
  }

  /** Back to where nobody has asked. */
  function clear(): void {
    clearTimeout(later)
    question += 1
    running.value = undefined
    value.value = undefined
    status.value = 'waiting'
  }

  /**
   * For a tap that depends on it: waits until it is known. While it is read again, what is known serves where the newer
   * isn't there at once. Nothing where the user was told of a failure, or has left.
   */
  async function settled(): Promise<Value | undefined> {
    const left = untilLeft()
    const newer = running.value
    if (newer && status.value === 'ready')
      await whileSlow(
        askOrRecall<unknown>(
          () => newer,
          async () => true,
        ),
      )
    if (left.aborted) return undefined
    if (status.value === 'ready') return value.value
    return waitFor(async () => {
      await running.value
      if (status.value !== 'ready') await refresh()
      if (status.value !== 'ready') throw failure.value
      return value.value as Value & Accepted
    })
  }

  function readIfDue(): void {
    if (isDue && seen()) void refresh()
  }
  readIfDue()
  watch(seen, readIfDue)
  onPage('refresh', () => {
    isDue ||= readOnce ? status.value === 'failed' : status.value !== 'waiting'
    readIfDue()
  })
  return { value, status, failure, running, read, refresh, restart, retry, clear, settled }
}

export type Known<Value> = ReturnType<typeof useKnown<Value>>

/** A count for the screen: 0 only where the record has come. */
export const countIn = <Fields extends object>(record: Fields | undefined, field: keyof Fields) =>
  record ? (record[field] ?? 0) : '--'
