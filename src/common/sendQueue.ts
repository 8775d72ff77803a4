/** What must reach the back end in its order, also when the network is gone for a while or the app is killed. */
import { getStorage, removeStorage, setStorage } from '@/platform/storage'
import { toast } from '@/platform/toast'
import { type ApiResponse, done, hasNoReply, reasonOf } from './ajax'
import { userId } from './session'

const PAUSES = [2000, 5000, 10_000, 30_000]
/** A back end that fails at one entry gets it so often, before the next one has its turn */
const TRIES = 3
const BETWEEN = 400

interface Manners<Entry> {
  /**
   * What is left of an entry that had to step aside, once a later one has arrived: nothing where that one stands in its
   * place. Sent as it was, it would undo what is newer.
   */
  outdated?: (aside: Entry, arrived: Entry) => Entry | undefined
  /** Nobody misses it: a refusal is not told */
  quiet?: boolean
}

/** One for each key, whoever asks: two that send from the same list would send twice. */
const queues = new Map<string, unknown>()

const pause = (time: number) => new Promise((resolve) => setTimeout(resolve, time))

export class SendQueue<Entry> {
  private sending?: Promise<boolean>
  private retry?: ReturnType<typeof setTimeout>
  private failures = 0
  /** Told of what the back end has taken */
  onArrival?: (entry: Entry) => void

  private constructor(
    private readonly key: string,
    private send: (entry: Entry) => Promise<ApiResponse>,
    private readonly manners: Manners<Entry>,
  ) {}

  static of<Entry>(
    key: string,
    send: (entry: Entry) => Promise<ApiResponse>,
    manners: Manners<Entry> = {},
  ): SendQueue<Entry> {
    const known = queues.get(key) as SendQueue<Entry> | undefined
    const queue = known ?? new SendQueue(key, send, manners)
    queue.send = send
    queues.set(key, queue)
    return queue
  }

  get waiting(): Entry[] {
    return getStorage<Entry[]>(this.key) || []
  }

  add(entry: Entry): void {
    this.keep([...this.waiting, entry])
    void this.flush()
  }

  /**
   * True once nothing waits any more but what the back end fails at each time; false where it can't be reached now.
   * Either is tried again by itself.
   */
  flush(): Promise<boolean> {
    clearTimeout(this.retry)
    this.sending ??= this.sendAll().finally(() => {
      this.sending = undefined
    })
    return this.sending
  }

  clear(): void {
    clearTimeout(this.retry)
    removeStorage(this.key)
  }

  private keep(entries: Entry[]): void {
    if (entries.length) setStorage(this.key, entries)
    else removeStorage(this.key)
  }

  private tryLater(): void {
    this.retry = setTimeout(() => this.flush(), PAUSES[Math.min(this.failures, PAUSES.length - 1)])
    this.failures++
  }

  private async sendAll(): Promise<boolean> {
    /** How many stand aside, at the head of the list */
    let aside = 0
    for (let [entry] = this.waiting; entry !== undefined; entry = this.waiting[aside]) {
      // one that has failed so often speaks for the next ones
      const outcome = await this.deliver(entry, aside ? 1 : TRIES)
      if (outcome === 'unreached') {
        this.tryLater()
        return false
      }
      // without a session it waits for the next one
      if (outcome === 'signedOut') return false
      if (outcome === 'failed') aside++
      else this.remove(entry, aside)
    }
    if (aside) this.tryLater()
    else this.failures = 0
    return true
  }

  private async deliver(entry: Entry, tries: number): Promise<'arrived' | 'failed' | 'unreached' | 'signedOut'> {
    try {
      const reply = await this.send(entry)
      if (String(reply.code) === '401') return 'signedOut'
      if (done(reply)) this.onArrival?.(entry)
      // sent again it would be refused again
      else if (!this.manners.quiet) toast(reasonOf(reply))
      return 'arrived'
    } catch (error) {
      console.error(this.key, error)
      if (hasNoReply(error)) return 'unreached'
    }
    if (tries === 1) return 'failed'
    await pause(BETWEEN)
    return this.deliver(entry, tries - 1)
  }

  private remove(arrived: Entry, at: number): void {
    const { outdated = (entry: Entry) => entry } = this.manners
    const entries = this.waiting
    this.keep([...entries.slice(0, at).flatMap((entry) => outdated(entry, arrived) ?? []), ...entries.slice(at + 1)])
  }
}

/** The queues of one kind, each user's own: `const scores = queuesOf('scores', saveScore)`, then `scores(list).add(score)`. */
export const queuesOf =
  <Entry>(name: string, send: (entry: Entry, list: string) => Promise<ApiResponse>, manners?: Manners<Entry>) =>
  (list?: number | string): SendQueue<Entry> => {
    const owner = userId()
    // while it waited another user may have signed in
    const sendOwn = async (entry: Entry) => (owner === userId() ? send(entry, String(list ?? '')) : { code: 401 })
    return SendQueue.of([name, owner, ...(list === undefined ? [] : [list])].join('_'), sendOwn, manners)
  }
