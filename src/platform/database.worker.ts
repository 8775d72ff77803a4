/** Holds the SQLite databases. Statements run one at a time, in the order in which they arrive. */
import sqlite3InitModule, { type Database, type SAHPoolUtil, type Sqlite3Static } from '@sqlite.org/sqlite-wasm'
import type { Reply, Request, Statement } from './database'

const LOCK = 'app-database'
/** Milliseconds. A window that sleeps can't let go; a closed one may need a moment to */
const OTHERS_LET_GO = 5000
/** Two for each database that the app may ever have open, with its journal */
const FILES = 8
/** Rows between two reports */
const STEP = 200

const windows = new BroadcastChannel(LOCK)
const databases = new Map<string, Database>()
const pause = (milliseconds: number) => new Promise((resolve) => setTimeout(resolve, milliseconds))

/** A window that was frozen meanwhile takes only what is free: where another has the files, that one is newer */
const ask = () => self.name === 'was frozen' || windows.postMessage('yield')

/** Only one window can hold the files. The newest wins: the one that has them lets go. */
async function takeLock(): Promise<() => void> {
  // asked again and again, as the other window may still be starting
  const asking = setInterval(ask, 200)
  ask()
  try {
    return await new Promise<() => void>((taken, failed) => {
      const signal = AbortSignal.timeout(OTHERS_LET_GO)
      navigator.locks.request(LOCK, { signal }, () => new Promise<void>(taken)).catch(failed)
    })
  } finally {
    clearInterval(asking)
  }
}

const pool = {
  name: 'app',
  initialCapacity: FILES,
  // without it one failed start would delete every database
  preserveOnInitFailure: true,
  forceReinitIfPreviouslyFailed: true,
}

async function openFiles(sqlite3: Sqlite3Static): Promise<SAHPoolUtil> {
  const files = await sqlite3.installOpfsSAHPoolVfs(pool)
  // a first start that broke off has left fewer, and a database can't be written without its journal
  await files.reserveMinimumCapacity(FILES)
  return files
}

const isOneOf = (error: unknown, ...names: string[]) => error instanceof Error && names.includes(error.name)

let letGo = () => {}

async function takeFiles(): Promise<SAHPoolUtil> {
  const sqlite3 = await sqlite3InitModule()
  const release = await takeLock()
  try {
    const patience = Date.now() + OTHERS_LET_GO
    for (;;) {
      try {
        const opened = await openFiles(sqlite3)
        letGo = () => {
          windows.onmessage = null
          for (const database of databases.values()) database.close()
          databases.clear()
          opened.pauseVfs()
          release()
          files = undefined // the next request takes them back
        }
        windows.onmessage = letGo
        return opened
      } catch (error) {
        // the files of a window that has just gone stay locked a little longer than its lock
        if (!isOneOf(error, 'NoModificationAllowedError') || Date.now() > patience) throw error
        await pause(100)
      }
    }
  } catch (error) {
    release()
    throw error
  }
}

let files: ReturnType<typeof takeFiles> | undefined

/** Opened again by whoever needs it next, should opening have failed before. */
function databaseOf(name: string, pool: SAHPoolUtil): Database {
  const database = databases.get(name) ?? new pool.OpfsSAHPoolDb(`/${name}.db`)
  databases.set(name, database)
  return database
}

/** SQLite's codes for a file that is damaged, and for one that is no database. */
const isDamage = (error: unknown) => [11, 26].includes(((error as { resultCode?: number }).resultCode ?? 0) & 0xff)

/** SQLite's code for files that can be neither read nor written: phones take them away from an app that sleeps. */
const isOutOfReach = (error: unknown) => (((error as { resultCode?: number }).resultCode ?? 0) & 0xff) === 10

/** A damaged page costs the bank that lies on it. Reading must not take the others along, which are there without a network. */
const isReading = ({ task, statements }: Request) =>
  task === 'run' && statements?.length === 1 && /^\s*select/i.test(statements[0]?.sql ?? '')

/** What it held can be downloaded again; kept, it would fail every download to come. */
function makeAnew({ name, schema }: Request, pool: SAHPoolUtil): void {
  console.error('database: damaged, made anew', name)
  databases.get(name)?.close()
  databases.delete(name)
  // the journal belongs to the old file: it would be played back into the new one
  for (const file of [`/${name}.db`, `/${name}.db-journal`]) pool.unlink(file)
  for (const sql of schema) databaseOf(name, pool).exec(sql)
}

function run(database: Database, { sql, values, rows }: Statement, onInserted: (share: number) => void) {
  if (!rows) return database.exec({ sql, bind: values ?? [], rowMode: 'object', returnValue: 'resultRows' })
  const statement = database.prepare(sql)
  const steps = Math.ceil(rows.length / STEP)
  try {
    for (const [index, row] of rows.entries()) {
      statement.bind(row).stepReset()
      if ((index + 1) % STEP === 0 || index + 1 === rows.length) onInserted(Math.ceil((index + 1) / STEP) / steps)
    }
  } finally {
    statement.finalize()
  }
  return []
}

function perform({ id, name, task, statements = [] }: Request, pool: SAHPoolUtil) {
  const database = databaseOf(name, pool)
  // reads the file's head, so that damage is found before anybody counts on the database
  if (task === 'open') return database.exec({ sql: 'SELECT count(*) FROM sqlite_master', returnValue: 'resultRows' })
  if (task === 'close') {
    database.close()
    databases.delete(name)
    return []
  }
  const tell = (inserted: number) => self.postMessage({ id, inserted } satisfies Reply)
  const [first] = statements
  if (statements.length === 1 && first && !first.rows) return run(database, first, tell)
  database.transaction(() => {
    for (const statement of statements) run(database, statement, tell)
  })
  return []
}

/** When opening failed last, and why: who has waited since before that hears of it, and doesn't wait once more */
let failure = { at: 0, error: '' }

async function answer(request: Request, arrived: number): Promise<Reply> {
  const { id } = request
  if (arrived < failure.at) return { id, error: failure.error, closed: true }
  let pool: SAHPoolUtil
  try {
    files ??= takeFiles()
    pool = await files
  } catch (error) {
    files = undefined // the next request tries again
    failure = { at: performance.now(), error: String(error) }
    return { id, error: failure.error, closed: true }
  }
  try {
    return { id, rows: perform(request, pool) }
  } catch (error) {
    if (isOutOfReach(error)) {
      letGo()
      files = takeFiles()
      pool = await files
    } else if (isDamage(error) && !isReading(request)) makeAnew(request, pool)
    else throw error
    return { id, rows: perform(request, pool) }
  }
}

// each request waits for the one before it, also where that one still opens the files
let last: Promise<unknown> = Promise.resolve()
self.onmessage = ({ data }: MessageEvent<Request>) => {
  const arrived = performance.now()
  last = last.then(async () => {
    self.postMessage(await answer(data, arrived).catch((error): Reply => ({ id: data.id, error: String(error) })))
  })
}
