import { beforeAll, beforeEach, expect, test } from 'vitest'
import { getStorage, openStorage, setStorage } from '@/platform/storage'
import {
  claimNotes,
  clearLocalNotes,
  getNotes,
  type LocalNote,
  markNoteSent,
  mergeNotes,
  notesToUpload,
  removeLocalNotes,
  saveLocalNote,
} from './notes'

beforeAll(() => openStorage('notes'))
beforeEach(clearLocalNotes)

const texts = () => getNotes().map(({ note }) => note)

test('a question has one note, which keeps its place; a map of earlier versions becomes a list', () => {
  setStorage('noteQuestionIds', { 12: 'a', 13: { note: 'b' } })
  saveLocalNote('new', '12', undefined)
  saveLocalNote('c', '14', undefined)
  expect(texts()).toEqual(['new', 'b', 'c'])
  expect(new Set(getNotes().map(({ id }) => id)).size).toBe(3)
  removeLocalNotes([getNotes()[1]?.id ?? ''])
  expect(texts()).toEqual(['new', 'c'])
  expect(getStorage('noteStatistics')).toEqual({ total_count: 2, today_count: 2 })
})

test('of two notes on one question the later one stays, but never in place of one that was not sent', () => {
  const note = (related_id: string, note_time: string, more?: Partial<LocalNote>): LocalNote => ({
    id: `${related_id} ${note_time}`,
    note: note_time,
    note_time,
    related_id,
    ...more,
  })
  const own = [note('1', '2027-01-01'), note('2', '2027-01-03'), note('3', '2027-01-01', { unsent: true })]
  const restored = ['1', '2', '3', '4'].map((id) => note(id, '2027-01-02'))
  expect(mergeNotes(own, restored)).toEqual([restored[0], own[1], own[2], restored[3]])
})

test('the mark of an unsent note stays on the phone until the back end has the note', () => {
  const sent = saveLocalNote('a', '1', undefined)
  const overtaken = saveLocalNote('b', '2', undefined)
  saveLocalNote('b, and more', '2', undefined)
  expect(notesToUpload().noteQuestionIds.some((note) => 'unsent' in note)).toBe(false)
  markNoteSent(sent, 7)
  markNoteSent(overtaken, 8)
  expect(getNotes().map(({ unsent, cloud_id }) => [unsent, cloud_id])).toEqual([
    [undefined, 7],
    [true, 8],
  ])
})

test('notes belong to their writer: another user neither sees nor uploads them, and they come back', () => {
  const signIn = (id: number) => {
    setStorage('user_id', id)
    claimNotes(id)
  }
  saveLocalNote('written as a guest', '1', undefined)
  signIn(7)
  expect(texts()).toEqual(['written as a guest'])
  signIn(8)
  expect(notesToUpload().noteQuestionIds).toEqual([])
  saveLocalNote("the other's", '1', undefined)
  signIn(7)
  expect(texts()).toEqual(['written as a guest'])
})
