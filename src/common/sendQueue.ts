/** What must reach the back end in its order, also when the network is gone for a while or the app is killed. */
import { getStorage, removeStorage, setStorage } from '@/platform/storage'
import { toast } from '@/platform/toast'
import { type ApiResponse, done, reasonOf } from './ajax'

const PAUSES = [2000, 5000, 10_000, 30_000]

/** One for each key, whoever asks: two that send from the same list would send twice. */
const queues = new Map<string, unknown>()

export class SendQueue<Entry> {
  private sending?: Promise<boolean>
  private retry?: ReturnType<typeof setTimeout>
  private failures = 0

  private constructor(
    private readonly key: string,
    private send: (entry: Entry) => Promise<ApiResponse>,
  ) {}

  /** What an earlier visit left is sent with the next entry, or by `flush`. */
  static of<Entry>(key: string, send: (entry: Entry) => Promise<ApiResponse>): SendQueue<Entry> {
    const known = queues.get(key) as SendQueue<Entry> | undefined
    const queue = known ?? new SendQueue(key, send)
    queue.send = send
    queues.set(key, queue)
    return queue
  }

  get waiting(): Entry[] {
    return getStorage<Entry[]>(this.key) || []
  }

  add(entry: Entry): void {
    setStorage(this.key, [...this.waiting, entry])
    void this.flush()
  }

  /** True once nothing waits any more; false where the back end can't be reached now. It is tried again by itself. */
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

  private async sendAll(): Promise<boolean> {
    for (let [entry] = this.waiting; entry !== undefined; [entry] = this.waiting) {
      try {
        const reply = await this.send(entry)
        // without a session it waits for the next one
        if (String(reply.code) === '401') return false
        // sent again it would be refused again
        if (!done(reply)) toast(reasonOf(reply))
      } catch (error) {
        console.error(this.key, error)
        this.retry = setTimeout(() => this.flush(), PAUSES[Math.min(this.failures, PAUSES.length - 1)])
        this.failures++
        return false
      }
      this.failures = 0
      const rest = this.waiting.slice(1)
      if (rest.length) setStorage(this.key, rest)
      else removeStorage(this.key)
    }
    return true
  }
}
