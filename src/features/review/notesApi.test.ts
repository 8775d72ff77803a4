/*
 * Signs in with a phone code, keeps the token in storage, and then takes a few notes through their
 * whole life on the back end. The steps build on one another: each count rests on what the earlier
 * calls left, so their order matters, and the totals suppose a user who starts without notes.
 */
import { beforeAll, expect, test } from 'vitest'
import { openStorage, setStorage } from '@/platform/storage'
import * as api from './notesApi'

const first = { page: 1, offset: 0, size: 10 }

beforeAll(async () => {
  await openStorage('notes-api')
  const signIn = { username: '15300000001', code: '123456' }
  const reply = await fetch('/revarad-api/loginSms', { method: 'POST', body: JSON.stringify(signIn) })
  setStorage('token', (await reply.json()).token)
})

test('notes are written, put into folders, counted and removed', async () => {
  for (const note of ['a', 'b', 'c']) await api.createNote({ note, note_type: 0, question: 310001 })
  // The list comes newest first, so the notes written as a, b, c are unpacked in reverse.
  const [c, b, a] = (await api.listNotes(first)).results.map(({ id }) => id)
  await api.updateNote(Number(a), { note: 'A' })
  expect((await api.readNote(Number(a))).results).toMatchObject([{ note: 'A', question: 310001 }])

  await api.createFolder('避碰')
  const [folder] = (await api.listFolders()).results
  await api.moveNotes([Number(a), Number(b)], Number(folder?.id))
  expect((await api.listFolders()).results).toMatchObject([{ name: '避碰', note_count: 2 }])
  expect((await api.listNotes(first, folder?.id)).count).toBe(2)

  // Its notes a and b outlive the folder. Once b and c are deleted, a is left, hence the total of
  // 1.
  await api.deleteFolder(Number(folder?.id))
  await api.deleteNotes([Number(b), Number(c)])
  expect((await api.countNotes()).data).toEqual({ total_count: 1, today_count: 1 })
  await api.clearNotes()
  expect((await api.listNotes(first)).count).toBe(0)
})
