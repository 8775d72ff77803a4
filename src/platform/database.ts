/**
 * The phone's SQLite databases, held by a worker. Statements run one at a time in the order of their calls,
 * so that a caller may issue a delete, an insert and a select one behind the other without waiting.
 */
import { started } from './device'

export type Value = string | number | null
export interface Statement {
  sql: string
  /** Bound to the placeholders in order */
  values?: Value[]
  /** In place of `values`: runs the statement once for each of these lists */
  rows?: Value[][]
}
export interface Request {
  id: number
  name: string
  task: 'open' | 'close' | 'run'
  statements?: Statement[]
}
type Reply = { id: number; rows?: unknown[]; error?: string } | { event: 'taken' }

const waiting = new Map<number, { resolve: (rows: unknown[]) => void; reject: (reason: Error) => void }>()
const openNames = new Set<string>()
let worker: Worker | undefined
let lastId = 0
let tellTaken: () => void = () => {}

/** Called when a newer window of the app has taken the databases over. */
export function onDatabaseTaken(tell: () => void): void {
  tellTaken = tell
}

function start(): Worker {
  const started = new Worker(new URL('./database.worker.ts', import.meta.url), { type: 'module' })
  started.onmessage = ({ data }: MessageEvent<Reply>) => {
    if ('event' in data) return tellTaken()
    const caller = waiting.get(data.id)
    waiting.delete(data.id)
    if (data.error === undefined) caller?.resolve(data.rows ?? [])
    else caller?.reject(new Error(data.error))
  }
  started.onerror = ({ message }) => {
    // the worker itself is gone: everybody who waits must hear of it, and the next call starts another
    worker = undefined
    openNames.clear()
    for (const caller of waiting.values()) caller.reject(new Error(message))
    waiting.clear()
  }
  return started
}

function send(request: Omit<Request, 'id'>): Promise<unknown[]> {
  const id = ++lastId
  const answer = new Promise<unknown[]>((resolve, reject) => waiting.set(id, { resolve, reject }))
  // SQLite is larger than all that the first page needs
  void started.then(() => {
    worker ??= start()
    worker.postMessage({ id, ...request })
  })
  return answer
}

/** Whether the database has been opened and not closed since. */
export const isDatabaseOpen = (name: string): boolean => openNames.has(name)

/** Opens the database, made when missing. */
export async function openDatabase(name: string): Promise<void> {
  await send({ name, task: 'open' })
  openNames.add(name)
}

export async function closeDatabase(name: string): Promise<void> {
  openNames.delete(name)
  await send({ name, task: 'close' })
}

/** Runs one statement, or several as one transaction: all of them or none. */
export async function execute(name: string, ...statements: Statement[]): Promise<void> {
  await send({ name, task: 'run', statements })
}

export async function select<Row = Record<string, Value>>(name: string, sql: string, values?: Value[]): Promise<Row[]> {
  return (await send({ name, task: 'run', statements: [{ sql, values }] })) as Row[]
}
