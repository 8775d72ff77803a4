/**
 * The phone's key-value storage: read and written at once in memory, written behind to IndexedDB.
 * Values are kept as JSON text, so that every reader gets a copy of its own. Of several windows the newest writes.
 */
import { readonly, ref } from 'vue'
import { StoredTexts } from './storedTexts'

const PIECE = 30_000 // Chromium keeps larger records as files, which are lost when the page goes away while writing
const RETRY_AFTER = 3000
/** The record that holds the number of the last change written; no caller's key is empty */
const LAST = ['', 0]
/** Every start counts on from a higher million, so that no change of an earlier window passes for a later one */
const A_RUN = 1_000_000

const texts = new StoredTexts()
/** What IndexedDB hasn't confirmed yet: the keys with the number of their last change */
const waiting = new Map<string, number>()
let change = 0
let asking: { upTo: number; answer: (kept: boolean) => void }[] = []

/** The key whose value is still to be read, and the reading of it */
let unread: string | undefined
let reading: Promise<void> | undefined

/** The key whose value the database doesn't give away: see `openStorage` */
let secret: string | undefined
/** As the database knows it */
let marked = { text: '', mark: '' }

let name = ''
let database: IDBDatabase | undefined
let underWay: IDBTransaction | undefined
let writing: ReturnType<typeof setTimeout> | undefined
let failures = 0
let copied = false
let closed = false
let holder: symbol | undefined
let tellTaken: () => void = () => {}

const failing = ref(false)
/** True as long as values can't be written: what the user does now is lost when the app ends. */
export const storageFails = readonly(failing)

/** Called when a newer window of the app has taken over. This one writes nothing any more: its values grow old. */
export function onStorageTaken(tell: () => void): void {
  tellTaken = tell
}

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
    underWay = undefined
    void retry()
  }
  return opened
}

function takeOver(): Promise<void> {
  const mine = Symbol()
  holder = mine
  return new Promise((taken) => {
    const hold = () => {
      taken()
      return new Promise<never>(() => {})
    }
    navigator.locks.request(`${name}-window`, { steal: true }, hold).catch(() => {
      if (holder !== mine) return
      closed = true
      answer(change, false)
      tellTaken()
    })
  })
}

const secretAt = () => `${name}-secret`

/** What the database keeps of the secret: the mark under which localStorage has it. */
function markOf(text: string): string {
  if (text === marked.text) return marked.mark
  marked = { text, mark: text && String(change) }
  try {
    if (text) localStorage.setItem(secretAt(), `${marked.mark} ${text}`)
    else localStorage.removeItem(secretAt())
  } catch (error) {
    // the user signs in again at the next start
    console.error('storage: no room for the secret', error)
  }
  return marked.mark
}

function readSecret(key: string): void {
  const [mark = '', text = ''] = localStorage.getItem(secretAt())?.split(/ (.*)/s) ?? []
  if (mark && texts.get(key) === mark) {
    texts.set(key, text)
    marked = { text, mark }
  } else texts.delete(key)
}

/**
 * Reads what the phone holds. Awaited once, before the app is mounted. One large value that no start needs may come
 * `later`: until `readRest` has brought it, its key holds nothing. One `apart` lies in localStorage: Android's backups
 * have the database, but not that. The database alone still tells whether it holds, as localStorage is written late.
 */
export async function openStorage(databaseName = 'storage', later?: string, apart?: string): Promise<void> {
  name = databaseName
  secret = apart
  texts.clear()
  unread = later
  reading = undefined
  await takeOver()
  database = await connect()
  const store = database.transaction('texts').objectStore('texts')
  const ranges = later
    ? [IDBKeyRange.upperBound([later], true), IDBKeyRange.lowerBound([later, []], true)]
    : [undefined]
  const read = ranges.map((range) => Promise.all([finished(store.getAllKeys(range)), finished(store.getAll(range))]))
  const parts = await Promise.all(read)
  const [keys, pieces] = [parts.flatMap(([keys]) => keys), parts.flatMap(([, pieces]) => pieces)]
  const found = new Map<string, string[]>()
  let last = 0
  keys.forEach((id, index) => {
    const key = (id as [string, number])[0]
    const parts = found.get(key)
    if (key === '') last = pieces[index]
    else if (parts) parts.push(pieces[index])
    else found.set(key, [pieces[index]])
  })
  for (const [key, parts] of found) texts.set(key, parts.join(''))
  if (secret) readSecret(secret)
  const copy = readCopy()
  change = (Math.floor(Math.max(last, copy.upTo) / A_RUN) + 1) * A_RUN
  for (const [key, text] of copy.upTo > last ? copy.values : []) {
    if (text === null) texts.delete(key)
    else texts.set(key, text)
    changed(key)
  }
  addEventListener('pagehide', leave)
  document.addEventListener('visibilitychange', () => document.hidden && leave())
}

/** Some pieces at a time: the user has the app in hand by now. */
const AT_ONCE = 30

async function readPieces(key: string): Promise<void> {
  const pieces: string[] = []
  for (let more = true; more && unread === key; ) {
    database ??= await connect()
    const store = database.transaction('texts').objectStore('texts')
    const next = await finished(store.getAll(IDBKeyRange.bound([key, pieces.length], [key, []]), AT_ONCE))
    pieces.push(...next)
    more = next.length === AT_ONCE
  }
  // it may have been written anew meanwhile
  if (unread !== key) return
  unread = undefined
  if (pieces.length) texts.set(key, pieces.join(''))
}

/** Brings the value that `openStorage` has left for later. */
export function readRest(): Promise<void> {
  reading ??= unread === undefined ? Promise.resolve() : readPieces(unread)
  return reading
}

interface Copy {
  upTo: number
  values: [key: string, text: string | null][]
}
const copyAt = () => `${name}-unconfirmed`

function readCopy(): Copy {
  const text = localStorage.getItem(copyAt())
  copied = text !== null
  try {
    const copy = JSON.parse(text ?? '')
    if (copy.upTo > 0) return copy
  } catch {
    // none, or not one of ours
  }
  return { upTo: 0, values: [] }
}

/** IndexedDB drops what it hasn't finished when the page goes away. A copy stays where writing takes no time. */
function leave(): void {
  write(true)
  if (closed) return
  const values = Array.from(waiting.keys(), (key): Copy['values'][0] => [key, texts.get(key) ?? null])
  values.sort(([, a], [, b]) => (a?.length ?? 0) - (b?.length ?? 0))
  // where there is no room for all, a bank's content gives way to the answers
  for (; values.length; values.pop()) {
    try {
      localStorage.setItem(copyAt(), JSON.stringify({ upTo: change, values } satisfies Copy))
      copied = true
      return
    } catch (error) {
      console.error('storage: no room for a copy', values.at(-1)?.[0], error)
    }
  }
}

/** Tells those who wait for changes up to this one. */
function answer(upTo: number, kept: boolean): void {
  const told = asking.filter((one) => one.upTo <= upTo)
  asking = asking.filter((one) => one.upTo > upTo)
  for (const one of told) one.answer(kept)
}

/**
 * Whether the phone has kept everything that was changed up to now. Known within milliseconds; a success text for
 * something that lives on the phone waits for it.
 */
export function saved(): Promise<boolean> {
  if (closed) return Promise.resolve(false)
  if (!waiting.size) return Promise.resolve(true)
  return new Promise((resolve) => {
    asking.push({ upTo: change, answer: resolve })
    if (!underWay) void retry()
  })
}

/** Hands over all that isn't confirmed, in one transaction: whatever is confirmed, nothing older is missing. */
function write(leaving = false): void {
  clearTimeout(writing)
  writing = undefined
  if (!waiting.size || closed || (underWay && !leaving)) return
  const upTo = change
  let transaction: IDBTransaction | undefined
  let refusal: unknown
  const failed = (reason: unknown) => {
    console.error('storage: not written', [...waiting.keys()], reason)
    if (underWay === transaction) underWay = undefined
    // the connection itself may be broken; a new one often helps at once
    database?.close()
    database = undefined
    failures++
    if (failures > 1) {
      failing.value = true
      answer(change, false)
    }
    writing ??= setTimeout(retry, failures > 1 ? RETRY_AFTER : 0)
  }
  try {
    if (!database) throw new Error('no connection')
    transaction = database.transaction('texts', 'readwrite', { durability: 'relaxed' })
    underWay = transaction
    transaction.oncomplete = () => {
      if (underWay === transaction) underWay = undefined
      confirmed(upTo)
    }
    transaction.onabort = () => failed(refusal ?? transaction?.error)
    const store = transaction.objectStore('texts')
    for (const key of waiting.keys()) {
      store.delete(IDBKeyRange.bound([key], [key, []]))
      const value = texts.get(key) ?? ''
      const text = key === secret ? markOf(value) : value
      for (let start = 0, piece = 0; start < text.length; start += PIECE) {
        store.put(text.slice(start, start + PIECE), [key, piece++])
      }
    }
    store.put(upTo, LAST)
    transaction.commit() // the page may be going away: don't wait for the event loop
  } catch (error) {
    refusal = error
    // what it did before the error must not stay: the old value would be gone, and the new one not there
    if (transaction) transaction.abort()
    else failed(error)
  }
}

function confirmed(upTo: number): void {
  for (const [key, at] of waiting) if (at <= upTo) waiting.delete(key)
  failures = 0
  failing.value = false
  answer(upTo, true)
  if (waiting.size) write()
  else if (copied) {
    localStorage.removeItem(copyAt())
    copied = false
  }
}

async function retry(): Promise<void> {
  database ??= await connect().catch(() => undefined)
  write()
}

function changed(key: string): void {
  if (key === unread) unread = undefined
  waiting.set(key, ++change)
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
  if (texts.delete(key) || key === unread) changed(key)
}

export function storageKeys(): string[] {
  return [...texts.keys()]
}
