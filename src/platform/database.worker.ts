/** Holds the SQLite databases. Statements run one at a time, in the order in which they arrive. */
import sqlite3InitModule, { type Database } from '@sqlite.org/sqlite-wasm'
import type { Request, Statement } from './database'

const LOCK = 'app-database'
const windows = new BroadcastChannel(LOCK)
const databases = new Map<string, Database>()

/** Only one window can hold the files. The newest wins: the one that has them lets go. */
async function takeFiles() {
  const sqlite3 = await sqlite3InitModule()
  // asked again and again, as the other window may still be starting
  const asking = setInterval(() => windows.postMessage('yield'), 200)
  windows.postMessage('yield')
  const release = await new Promise<() => void>((taken) => {
    void navigator.locks.request(LOCK, () => new Promise<void>(taken))
  })
  clearInterval(asking)
  // without `preserveOnInitFailure` one failed start would delete every database
  const files = await sqlite3.installOpfsSAHPoolVfs({ name: 'app', initialCapacity: 8, preserveOnInitFailure: true })
  windows.onmessage = () => {
    windows.onmessage = null
    for (const database of databases.values()) database.close()
    databases.clear()
    files.pauseVfs()
    release()
    self.postMessage({ event: 'taken' })
  }
  return files
}

let files: ReturnType<typeof takeFiles> | undefined

/** Opened again by whoever needs it next, should opening have failed before. */
function databaseOf(name: string, pool: Awaited<ReturnType<typeof takeFiles>>): Database {
  const database = databases.get(name) ?? new pool.OpfsSAHPoolDb(`/${name}.db`)
  databases.set(name, database)
  return database
}

function run(database: Database, { sql, values, rows }: Statement) {
  if (!rows) return database.exec({ sql, bind: values ?? [], rowMode: 'object', returnValue: 'resultRows' })
  const statement = database.prepare(sql)
  try {
    for (const row of rows) statement.bind(row).stepReset()
  } finally {
    statement.finalize()
  }
  return []
}

async function answer({ name, task, statements = [] }: Request) {
  files ??= takeFiles()
  const pool = await files.catch((error) => {
    files = undefined // the next request tries again
    throw error
  })
  const database = databaseOf(name, pool)
  if (task === 'open') return []
  if (task === 'close') {
    database.close()
    databases.delete(name)
    return []
  }
  const [first] = statements
  if (statements.length === 1 && first && !first.rows) return run(database, first)
  database.transaction(() => {
    for (const statement of statements) run(database, statement)
  })
  return []
}

// each request waits for the one before it, also where that one still opens the files
let last: Promise<unknown> = Promise.resolve()
self.onmessage = ({ data }: MessageEvent<Request>) => {
  last = last.then(async () => {
    try {
      self.postMessage({ id: data.id, rows: await answer(data) })
    } catch (error) {
      self.postMessage({ id: data.id, error: String(error) })
    }
  })
}
