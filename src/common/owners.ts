/**
 * Practice records and notes belong to the user who made them. Their plain keys hold those of the present user; another's
 * wait aside and come back with their user. What a guest did has no owner, and goes to whoever signs in next.
 */
import { getStorage, hasStorage, removeStorage, setStorage, storageKeys } from '@/platform/storage'
import { paperKeys } from './paperStorage'
import { mergeRecord } from './practiceRecord'
import { loggedBanks, writeRecord } from './recordStorage'

type Kind = 'records' | 'notes'
type Merge = (key: string, own: unknown, waiting: unknown) => unknown

/** When the user's records were last synchronised */
export const SYNC_TIME = 'lastSyncTime'

const ownerKey = (kind: Kind) => `${kind}Owner`

/** No key of this form is one of a bank's records, which a wipe removes. */
const aside = (kind: Kind, id: number | string) => `${kind}-of-${id}:`

/** What anybody does from now on is not the former user's. What `waits` comes back with them; the rest stays for all. */
export function forgetOwner(kind: Kind, waits: string[] = []): void {
  const owner = getStorage(ownerKey(kind))
  for (const key of waits.filter(hasStorage)) {
    if (owner) move(key, aside(kind, owner) + key)
    else removeStorage(key)
  }
  removeStorage(ownerKey(kind))
}

function move(from: string, to: string, value = getStorage(from)): void {
  setStorage(to, value)
  removeStorage(from)
}

/** Hands what these keys hold over to a user. False where they have it already. */
export function claim(kind: Kind, userId: number | string, keys: string[], merge: Merge): boolean {
  const owner = String(getStorage(ownerKey(kind)))
  if (owner === String(userId)) return false
  if (owner) for (const key of keys.filter(hasStorage)) move(key, aside(kind, owner) + key)
  const own = aside(kind, userId)
  for (const waiting of storageKeys().filter((key) => key.startsWith(own))) {
    const key = waiting.slice(own.length)
    const value = getStorage(waiting)
    move(waiting, key, hasStorage(key) ? merge(key, getStorage(key), value) : value)
  }
  setStorage(ownerKey(kind), userId)
  return true
}

/** A user signs in: the records of every bank become theirs. */
export function claimRecords(userId: number | string): boolean {
  // an answer must not come back from the log after its record has moved on
  loggedBanks().forEach(writeRecord)
  return claim('records', userId, [...paperKeys(), SYNC_TIME], (key, own, waiting) =>
    mergeRecord(key.replace(/^\d+-/, ''), own, waiting),
  )
}
