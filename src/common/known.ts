import { onScopeDispose, ref, shallowRef } from 'vue'
import { onPage } from '@/platform/page'
import { quietly, type Route, untilLeft } from '@/platform/pageStack'
import { whileLoading, whileSlow } from '@/platform/toast'
import { hasNoReply, Refusal, tellFailure } from './ajax'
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

/** Milliseconds until what couldn't be read again is tried by itself, twice as many with each miss */
const FIRST_PAUSE = 3000

/** Reads are quiet: nobody has heard of their failure yet. */
const untold = (error: unknown) =>
  error instanceof Refusal && !hasNoReply(error)
    ? new Refusal(error.message, { untell: error.untell, final: error.final, cause: error })
    : new Error('not read', { cause: error })

export interface KnownOptions {
  /**
   * `call`: not before the first call. `once`: never again by itself, as what fills a form. Else at once, and again
   * whenever its page may show what is old
   */
  start?: 'call' | 'once'
}

/**
 * What only the back end can say: `const profile = useKnown(readProfile)`. `useRecord` and `usePaged` are made of it. The
 * answer to the last call counts, in whatever order they come. What is known stays while it is read again, and where that
 * fails, of which nobody hears: it is tried again by itself.
 */
export function useKnown<Value>(ask: (known: Value | undefined) => Promise<Value>, { start }: KnownOptions = {}) {
  /** Undefined until it is known, which is neither none nor 0: the screen shows "--" */
  const value = shallowRef<Value>()
  /** `ready` once the value answers what is asked, also while that is read again */
  const status = ref<'waiting' | 'loading' | 'ready' | 'failed'>('waiting')
  const busy = ref(false)
  /** Why the last call brought nothing */
  const failure = shallowRef<unknown>()
  let latest: Promise<Value> | undefined
  let retry: ReturnType<typeof setTimeout> | undefined
  let misses = 0
  let isAlive = true

  /** Asks in another way than `refresh()` does: for the next piece of a list, say. */
  async function read(call: () => Promise<Value>): Promise<void> {
    clearTimeout(retry)
    busy.value = true
    if (status.value !== 'ready') status.value = 'loading'
    const answer = quietly(call)
    latest = answer
    try {
      const known = await answer
      if (answer !== latest) return
      value.value = known
      status.value = 'ready'
      failure.value = undefined
      misses = 0
    } catch (error) {
      console.error('not read', error)
      if (answer !== latest) return
      failure.value = untold(error)
      if (status.value !== 'ready') {
        value.value = undefined
        status.value = 'failed'
      } else if (isAlive && start !== 'once') retry = setTimeout(refresh, FIRST_PAUSE * 2 ** misses++)
    }
    busy.value = false
  }
  const refresh = () => read(() => ask(value.value))

  /** Another question, or what has changed: the old value goes where the new one can't be read. */
  function restart(): Promise<void> {
    status.value = 'loading'
    return refresh()
  }

  /** Back to where nobody has asked. */
  function clear(): void {
    clearTimeout(retry)
    latest = undefined
    busy.value = false
    value.value = undefined
    status.value = 'waiting'
  }

  /** For a tap that depends on it: waits until it is known. Nothing where the user was told of a failure, or has left. */
  async function settled(): Promise<Value | undefined> {
    if (!busy.value && status.value === 'ready') return value.value
    return waitFor(async () => {
      if (!busy.value) void refresh()
      while (busy.value) await latest?.catch(() => {})
      if (status.value !== 'ready') throw failure.value
      return value.value as Value
    })
  }

  if (start !== 'call') void refresh()
  if (start !== 'once') onPage('refresh', () => status.value !== 'waiting' && refresh())
  onScopeDispose(() => {
    isAlive = false
    clearTimeout(retry)
  }, true)
  return { value, status, busy, failure, read, refresh, restart, clear, settled }
}

export type Known<Value> = ReturnType<typeof useKnown<Value>>

/** A count for the screen: 0 only where the record has come. */
export const countIn = <Fields extends object>(record: Fields | undefined, field: keyof Fields) =>
  record ? (record[field] ?? 0) : '--'
