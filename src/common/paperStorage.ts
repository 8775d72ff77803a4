import {
  getStorage,
  hasStorage,
  holdStorage,
  keepStorage,
  peekStorage,
  removeStorage,
  setStorage,
  storageKeys,
} from '@/platform/storage'

/** The records of one question bank. Each lives under the bank's id, a hyphen and its name. */
export class paperStorage {
  readonly paperId: string

  constructor(paperId: number | string) {
    if (!paperId) throw new Error('请传入题库唯一标识paperId')
    this.paperId = String(paperId)
  }

  getStorageKey(name: string): string {
    return `${this.paperId}-${name}`
  }

  setItem(name: string, value: unknown): void {
    setStorage(this.getStorageKey(name), value)
  }

  getItem<T>(name: string, fallback: T): T
  getItem<T>(name: string): T | null
  getItem<T>(name: string, fallback: T | null = null): T | null {
    const key = this.getStorageKey(name)
    return hasStorage(key) ? getStorage<T>(key) : fallback
  }

  /** For large records that are read often: the stored value itself, which only `changeItem` may change. */
  peekItem<T>(name: string, fallback: T): Readonly<T> {
    return peekStorage<T>(this.getStorageKey(name)) || fallback
  }

  /** Reads, changes and keeps a record in one step. The change may alter what it is given. */
  changeItem<T extends object>(name: string, fallback: T, change: (value: T) => T): void {
    keepStorage(this.getStorageKey(name), change(this.peekItem(name, fallback) as T))
  }

  /** Everybody reads the new value, but the phone keeps the old one until the next `changeItem`. */
  holdItem(name: string, value: object): void {
    holdStorage(this.getStorageKey(name), value)
  }

  removeItem(name: string): void {
    removeStorage(this.getStorageKey(name))
  }
}

/**
 * The keys of every bank's records, or of one bank's, and of nothing else. Other keys hold ids, too, between "_", and
 * those may be a user's: only the beginning tells.
 */
export const paperKeys = (bank?: string): string[] =>
  storageKeys().filter((key) => (bank === undefined ? /^\d+-/.test(key) : key.startsWith(`${bank}-`)))
