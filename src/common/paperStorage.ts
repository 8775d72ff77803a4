import { getStorage, hasStorage, removeStorage, setStorage } from '@/platform/storage'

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

  removeItem(name: string): void {
    removeStorage(this.getStorageKey(name))
  }
}

/** The keys of every bank's records, and of nothing else. */
export const isPaperKey = (key: string): boolean => /^\d+-/.test(key)
