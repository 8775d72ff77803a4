/*
 * Exercises the phone's note list as saves, merges, uploads and changes of user act on it. The
 * tests share one opened storage, whose list and counters are emptied before each of them. Most
 * conflicts turn on the history that each save records: a text gives way to one written from it,
 * while two texts that know nothing of each other both stay, the second under a related id of its
 * own.
 */
import { beforeAll, beforeEach, expect, test } from 'vitest'
import { getStorage, openStorage, setStorage } from '@/platform/storage'
import {
  changeLocalNote,
  claimNotes,
  clearLocalNotes,
  getNotes,
  type LocalNote,
  markNoteSent,
  mergeNotes,
  notesToUpload,
  removeLocalNotes,
  restoreNotes,
  saveLocalNote,
} from './notes'

beforeAll(() => openStorage('notes'))
beforeEach(clearLocalNotes)

const texts = () => getNotes().map(({ note }) => note)

test('a question has one note, which keeps its place; a map of earlier versions becomes a list', () => {
  setStorage('noteQuestionIds', { 12: 'a', 13: { note: 'b' } })
  saveLocalNote('new', '12', undefined)
  saveLocalNote('c', '14', undefined)
  // The first save turns the map into a list, so "new" takes the place of "a" instead of going to
  // the end.
  expect(texts()).toEqual(['new', 'b', 'c'])
  expect(new Set(getNotes().map(({ id }) => id)).size).toBe(3)
  removeLocalNotes([getNotes()[1]?.id ?? ''])
  expect(texts()).toEqual(['new', 'c'])
  expect(getStorage('noteStatistics')).toEqual({ total_count: 2, today_count: 2 })
})

const note = (text: string, note_time: string): LocalNote => ({
  id: `note_${text}`,
  note: text,
  note_time,
  related_id: '1',
})

test.each<[string, sides: string[], agreed: string[], left: string[]]>([
  ['one has written it anew', ['a', 'b'], ['a'], ['b']],
  ['both have', ['b', 'c'], ['a'], ['b', 'c']],
  ['nothing is known of what they had', ['b', 'c'], [], ['b', 'c']],
  ['nor here, but one has all that the other has', ['b', 'b c'], [], ['b c']],
  ['one has deleted it', ['a', ''], ['a'], []],
  ['one has deleted it, the other written on', ['b', ''], ['a'], ['b']],
])('a note on two phones: %s', (_, sides, agreed, left) => {
  // whichever of them merges, and whatever their clocks say
  for (const times of ['12', '21']) {
    // An empty text stands for a phone without the note, which counts as deleted there only if
    // both had agreed on it.
    const [one = [], other = []] = sides.map((text, at) => (text ? [note(text, times[at] ?? '')] : []))
    const base = agreed.map((text) => note(text, '0'))
    const merged = [mergeNotes(one, other, base), mergeNotes(other, one, base)]
    expect(merged.map((notes) => notes.map((entry) => entry.note).sort())).toEqual([left, left])
    // Where both texts stay, the two phones must also choose the same one to keep the plain
    // question id, or they would swap places at every merge.
    const [placed, there] = merged.map((notes) => notes.find(({ related_id }) => related_id === '1')?.note)
    expect(placed).toBe(there)
  }
})

test('what the user had before them gives way, also when the other phone has it still; what they had not stays', () => {
  saveLocalNote('a', '1', undefined)
  const [stale = note('', '')] = notesToUpload().noteQuestionIds
  saveLocalNote('b', '1', undefined)
  saveLocalNote('c', '1', undefined)
  restoreNotes([stale])
  expect(texts()).toEqual(['c'])
  // The user had an empty text before them, not "c". As "c" was never sent either, it moves to a
  // second entry instead of being overwritten.
  saveLocalNote('d', '1', undefined, { from: { note: '' } })
  expect(texts()).toEqual(['d', 'c'])
})

test('a note that is open while synchronising moves or changes it is still the one that is written on', () => {
  const seen = saveLocalNote('a', '1', undefined)
  // Times are compared as text, so "9" comes after a year that begins with 2: "b" takes the
  // question's place, and "a" moves to an id with its mark.
  restoreNotes([note('b', '9')])
  changeLocalNote(seen, 'a c')
  expect(texts()).toEqual(['b', 'a c'])
  // No entry holds the text "a" any more, so this is saved as a new note on the question, and "b"
  // has to move aside.
  changeLocalNote(seen, 'a d')
  expect(texts().sort()).toEqual(['a c', 'a d', 'b'])
})

test('the mark of an unsent note stays on the phone until the back end has the note', () => {
  const sent = saveLocalNote('a', '1', undefined)
  const overtaken = saveLocalNote('b', '2', undefined)
  saveLocalNote('b, and more', '2', undefined)
  expect(notesToUpload().noteQuestionIds.some((note) => 'unsent' in note)).toBe(false)
  markNoteSent(sent, 7)
  // The text has changed since it was sent: the entry takes cloud id 8 but goes on waiting.
  markNoteSent(overtaken, 8)
  expect(getNotes().map(({ unsent, cloud_id }) => [unsent, cloud_id])).toEqual([
    [undefined, 7],
    [true, 8],
  ])
})

test.each(['a', 'a b'])('pictures that were added while the text was sent still have to go along: %s', (text) => {
  const sent = saveLocalNote('a', '1', undefined)
  saveLocalNote(text, '1', undefined, { imgs: 'one.jpg' })
  markNoteSent(sent, 7)
  expect(getNotes()).toMatchObject([{ cloud_id: 7, unsent: true, imgs: 'one.jpg' }])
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

  // nor does another guest take it along by writing on it, or its place in the cloud
  const writeOver = () => {
    setStorage('user_id', '')
    saveLocalNote('written over', '1', undefined)
  }
  const [sent] = getNotes() as [LocalNote]
  markNoteSent(sent, 70)
  writeOver()
  signIn(8)
  // The guest's text goes to user 8 without cloud id 70, while the note it was written over is put
  // back for user 7.
  expect(texts()).toEqual(['written over', "the other's"])
  expect(getNotes().map(({ cloud_id }) => cloud_id)).toEqual([undefined, undefined])
  signIn(7)
  expect(texts()).toEqual(['written as a guest'])
  writeOver()
  signIn(7)
  // This time the same user returns, so the guest's text replaces the note it was written from and
  // keeps its place in the cloud.
  expect(getNotes()).toMatchObject([{ note: 'written over', cloud_id: 70 }])
})
