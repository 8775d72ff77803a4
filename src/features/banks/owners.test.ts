import { beforeAll, beforeEach, expect, test } from 'vitest'
import { getNotes, releaseNotes, saveLocalNote } from '@/common/notes'
import { clearSession, storeUser } from '@/common/session'
import { getStorage, openStorage, removeStorage, setStorage, storageKeys } from '@/platform/storage'
import { clearAllStorageData } from './wipe'

const signIn = (id: number) => () => storeUser({ userId: id, userName: '', userDetail: { id } })
/** As the app does: the records go, the notes stay. */
const signOut = () => {
  clearSession()
  clearAllStorageData()
}
const work = (id: number) => () => {
  const { answers = {} } = getStorage('12-offlineExamData') || {}
  setStorage('12-offlineExamData', { answers: { ...answers, [id]: 'A' } })
  saveLocalNote('', String(id), undefined)
}
const [a, b] = [signIn(7), signIn(8)]

beforeAll(() => openStorage('owners'))
beforeEach(() => storageKeys().forEach(removeStorage))

test.each<[string, (() => void)[], string, string]>([
  ['a guest signs in', [work(1), a], '1', '1'],
  ['another user signs in', [a, work(1), b, work(2)], '2', '2'],
  ['the first comes back', [a, work(1), b, work(2), a], '1', '1'],
  ['the first comes back after the other has signed out', [a, work(1), b, work(2), signOut, a], '1', '1'],
  ['a guest works between two users', [a, work(1), signOut, work(2), b], '2', '2'],
  ['a guest works before a user comes back', [a, work(1), b, signOut, work(2), a], '1 2', '1 2'],
  ['a user signs in again', [a, work(1), a, work(2), b, a], '1 2', '1 2'],
])('%s: questions answered %s, notes on %s', (_, steps, answered, noted) => {
  for (const step of steps) step()
  expect(Object.keys(getStorage('12-offlineExamData')?.answers ?? {}).join(' ')).toBe(answered)
  const notes = getNotes().map(({ related_id }) => related_id)
  expect(notes.sort().join(' ')).toBe(noted)
})

test('the next user is not told when the one before has synchronised', () => {
  a()
  setStorage('lastSyncTime', '2027-01-01 08:00:00')
  signOut()
  b()
  expect(getStorage('lastSyncTime')).toBe('')
  a()
  expect(getStorage('lastSyncTime')).toBe('2027-01-01 08:00:00')
})

test('the notes of a deleted account go to whoever signs in next', () => {
  a()
  work(1)()
  releaseNotes()
  b()
  expect(getNotes()).toMatchObject([{ related_id: '1', unsent: true }])
})
