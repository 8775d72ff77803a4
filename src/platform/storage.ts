/**
 * The phone's key-value storage: read and written at once in memory, written behind to IndexedDB.
 * Values are kept as JSON text, so that every reader gets a copy of its own.
 */
import { StoredTexts } from './storedTexts'

const PIECE = 30_000 // Chromium keeps larger records as files, which are lost when the page goes away while writing
const RETRY_AFTER = 3000

const texts = new StoredTexts()
const unwritten = new Set<string>()
/** Handed over to IndexedDB, which hasn't confirmed them: the keys of each transaction */
const unconfirmed = new Set<string[]>()
let name = ''
let database: IDBDatabase | undefined
let writing: ReturnType<typeof setTimeout> | undefined
let failing = false
let closed = false
let tellFailure: () => void = () => {}

const finished = <T>(request: IDBRequest<T>) =>
  new Promise<T>((resolve, reject) => {
    request.onsuccess = () => resolve(request.result)
    request.onerror = () => reject(request.error)
  })

async function connect(): Promise<IDBDatabase> {
  const request = indexedDB.open(name, 1)
  request.onupgradeneeded = () => request.result.createObjectStore('texts')
  const opened = await finished(request)
  // a phone may close the connection while the app sleeps
  opened.onclose = () => {
    database = undefined
    void retry()
  }
  return opened
}

/** Reads what the phone holds. Awaited once, before the app is mounted. */
export async function openStorage(databaseName = 'storage'): Promise<void> {
  name = databaseName
  texts.clear()
  database = await connect()
  const store = database.transaction('texts').objectStore('texts')
  const [keys, pieces] = await Promise.all([finished(store.getAllKeys()), finished(store.getAll())])
  const found = new Map<string, string[]>()
  keys.forEach((id, index) => {
    const key = (id as [string, number])[0]
    const parts = found.get(key)
    if (parts) parts.push(pieces[index])
    else found.set(key, [pieces[index]])
  })
  for (const [key, parts] of found) texts.set(key, parts.join(''))
  const left: [string, string | null][] = JSON.parse(localStorage.getItem(leftAt()) ?? '[]')
  for (const [key, text] of left) {
    if (text === null) texts.delete(key)
    else texts.set(key, text)
    changed(key)
  }
  addEventListener('pagehide', leave)
  document.addEventListener('visibilitychange', () => document.hidden && leave())
}

const leftAt = () => `${name}-unconfirmed`

/** IndexedDB drops what it hasn't finished when the page goes away. A copy stays where writing takes no time. */
function leave(): void {
  write()
  const keys = new Set([...unwritten, ...[...unconfirmed].flat()])
  if (closed || !keys.size) return
  try {
    localStorage.setItem(leftAt(), JSON.stringify(Array.from(keys, (key) => [key, texts.get(key)])))
  } catch (error) {
    console.error('storage: no room for a copy', error)
  }
}

/** Called once for each series of failures, however many values it holds back. */
export function onStorageFailure(tell: () => void): void {
  tellFailure = tell
}

/** Nothing is written from now on: another window has the user's records, and this one's copy grows old. */
export function closeStorage(): void {
  write()
  closed = true
}

function write(): void {
  clearTimeout(writing)
  writing = undefined
  if (!unwritten.size || closed) return
  const keys = [...unwritten]
  unwritten.clear()
  unconfirmed.add(keys)
  const failed = (reason: unknown) => {
    unconfirmed.delete(keys)
    for (const key of keys) unwritten.add(key)
    console.error('storage: not written', keys, reason)
    writing ??= setTimeout(retry, RETRY_AFTER)
    if (!failing) tellFailure()
    failing = true
  }
  try {
    if (!database) throw new Error('no connection')
    const transaction = database.transaction('texts', 'readwrite', { durability: 'relaxed' })
    const store = transaction.objectStore('texts')
    for (const key of keys) {
      store.delete(IDBKeyRange.bound([key], [key, []]))
      const text = texts.get(key) ?? ''
      for (let start = 0, piece = 0; start < text.length; start += PIECE) {
        store.put(text.slice(start, start + PIECE), [key, piece++])
      }
    }
    transaction.oncomplete = () => {
      failing = false
      unconfirmed.delete(keys)
      if (!unconfirmed.size && !unwritten.size) localStorage.removeItem(leftAt())
    }
    transaction.onabort = () => failed(transaction.error)
    transaction.commit() // the page may be going away: don't wait for the event loop
  } catch (error) {
    // the connection itself may be broken
    database?.close()
    database = undefined
    failed(error)
  }
}

async function retry(): Promise<void> {
  database ??= await connect().catch(() => undefined)
  write()
}

function changed(key: string): void {
  unwritten.add(key)
  // at the end of this step: one write for all its changes, and nothing to lose when the app is killed
  writing ??= setTimeout(write, 0)
}

/** The value as the caller's own copy; a key that holds nothing gives an empty text. */
// biome-ignore lint/suspicious/noExplicitAny: the caller knows what it stored
export function getStorage<T = any>(key: string): T {
  const text = texts.get(key)
  return (text === undefined ? '' : JSON.parse(text)) as T
}

/** The value itself, parsed once and shared by all who look at it. Who changes it hands it to `keepStorage`. */
export const peekStorage = <T>(key: string): T | undefined => texts.value(key) as T | undefined

/** Changes what is read from now on. It is written once the value is handed to `keepStorage`. */
export const holdStorage = (key: string, value: object): void => texts.keep(key, value)

/** Keeps the value itself, which may be the changed one that was there. Its text is made when it is written. */
export function keepStorage(key: string, value: object): void {
  texts.keep(key, value)
  changed(key)
}

export const hasStorage = (key: string): boolean => texts.has(key)

export function setStorage(key: string, value: unknown): void {
  const text = JSON.stringify(value ?? '')
  if (texts.get(key) === text) return
  texts.set(key, text)
  changed(key)
}

export function removeStorage(key: string): void {
  if (texts.delete(key)) changed(key)
}

export function storageKeys(): string[] {
  return [...texts.keys()]
}
