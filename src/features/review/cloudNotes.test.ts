import { beforeAll, beforeEach, expect, test, vi } from 'vitest'
import { readList } from '@/common/listReply'
import { clearLocalNotes, getNotes, notesToUpload, removeLocalNotes, restoreNotes, saveLocalNote } from '@/common/notes'
import { setToken } from '@/common/token'
import { getStorage, openStorage, setStorage } from '@/platform/storage'
import { cloudNotes, deletedNotes, deliverNote, sendWaitingNotes } from './cloudNotes'
import { standIns } from './localNotes'
import * as api from './notesApi'

const first = { page: 1, offset: 0, size: 10 }
const inCloud = async () => (await api.listNotes(first)).results.map(({ note }) => note)

beforeAll(async () => {
  await openStorage('cloud-notes')
  const signIn = { username: '15300000008', code: '123456' }
  const reply = await fetch('/revarad-api/loginSms', { method: 'POST', body: JSON.stringify(signIn) })
  setStorage('token', (await reply.json()).token)
  setStorage('user_id', 1)
})
beforeEach(async () => {
  clearLocalNotes()
  await api.clearNotes()
})

test('what was written at sea is in the cloud ashore: once, with its last text, also after it was deleted there', async () => {
  saveLocalNote('先看舷灯', '310001', {})
  saveLocalNote('A note by itself', '31_1700000000000', {})
  await cloudNotes.list(first)
  await sendWaitingNotes()
  expect(await inCloud()).toEqual(['A note by itself', '先看舷灯'])

  saveLocalNote('先看舷灯，再看桅灯', '310001', {})
  await sendWaitingNotes()
  expect(await inCloud()).toEqual(['A note by itself', '先看舷灯，再看桅灯'])

  const [{ cloud_id = 0, note } = { note: '' }] = getNotes()
  await cloudNotes.remove([{ id: cloud_id, note }])
  await sendWaitingNotes()
  expect(await inCloud()).toEqual(['A note by itself'])
  // nor is it back where the line is slow, though the phone keeps it
  expect(await standIns.list(first)).toMatchObject({ rows: [{ note: 'A note by itself' }] })
  saveLocalNote('又写了一条', '310001', {})
  await sendWaitingNotes()
  expect(await inCloud()).toEqual(['又写了一条', 'A note by itself'])
})

test('a note changed in the cloud has its new text on the phone, and one that is refused waits there', async () => {
  saveLocalNote('a', '310001', {})
  await sendWaitingNotes()
  const [note] = (await api.listNotes(first)).results
  if (note) await cloudNotes.save(note, 'b')
  expect(getNotes()).toMatchObject([{ note: 'b' }])

  vi.spyOn(console, 'error').mockImplementation(() => {})
  saveLocalNote(' ', '310002', {})
  await sendWaitingNotes()
  expect(getNotes().map(({ unsent }) => unsent)).toEqual([undefined, true])
})

test('a free note that is changed in the cloud stays one, also where no reply has told its id', async () => {
  const send = window.fetch
  vi.spyOn(window, 'fetch').mockImplementation(async (...call) => {
    const reply = await send(...call)
    return call[1]?.method === 'POST' ? Response.json({ code: 0 }) : reply
  })
  saveLocalNote('a', '31_1700000000000', {})
  await sendWaitingNotes()
  vi.restoreAllMocks()
  const [note] = (await api.listNotes(first)).results
  if (note) await cloudNotes.save(note, 'b')
  expect(getNotes()).toMatchObject([{ note: 'b' }])
})

test('what another phone has written meanwhile is neither written over nor deleted', async () => {
  saveLocalNote('a', '310001', {})
  await sendWaitingNotes()
  const [{ id } = { id: 0 }] = (await api.listNotes(first)).results
  await api.updateNote(id, { note: 'from another phone' })
  saveLocalNote('b', '310001', {})
  await sendWaitingNotes()
  expect(await inCloud()).toEqual(['b', 'from another phone'])
  expect(await cloudNotes.remove([{ id, note: 'a' }])).toBe('changed')
  expect(await cloudNotes.save({ id, note: 'a', note_time: '' }, 'c')).toBe('保存成功')
  expect(await inCloud()).toEqual(['c', 'b', 'from another phone'])
})

test('a note whose last change was refused can be deleted', async () => {
  await api.createNote({ note: 'a' })
  const read = async () => readList(await cloudNotes.list(first)).rows
  for (const note of await read()) await cloudNotes.save(note, ' ')
  expect(await cloudNotes.remove(await read())).toBe('gone')
  expect(await inCloud()).toEqual([])
})

test('notes that an earlier version has left by themselves in the queue are deleted in the cloud', async () => {
  saveLocalNote('a', '310001', {})
  await sendWaitingNotes()
  setStorage('deletedNotes_1', getNotes())
  await deletedNotes().flush()
  expect(await inCloud()).toEqual([])
})

async function sendWithoutReply() {
  vi.spyOn(console, 'error').mockImplementation(() => {})
  const send = window.fetch
  vi.spyOn(window, 'fetch').mockImplementation(async (...call) => {
    const reply = await send(...call)
    if (call[1]?.method === 'POST') throw new TypeError('the line is down')
    return reply
  })
  await sendWaitingNotes()
  vi.restoreAllMocks()
}

test.each(['310001', '31_1700000000000'])(
  'a note whose reply got lost is one note, also with what was written since: %s',
  async (relatedId) => {
    saveLocalNote('横距', relatedId, {})
    await sendWithoutReply()
    expect(await inCloud()).toEqual(['横距'])
    saveLocalNote('横距与进距', relatedId, {})
    await sendWaitingNotes()
    expect(await inCloud()).toEqual(['横距与进距'])
  },
)

test('so is the one beside a note from another phone, which synchronising brings meanwhile', async () => {
  saveLocalNote('a', '310001', {})
  await sendWaitingNotes()
  const [there] = notesToUpload().noteQuestionIds
  if (!there?.cloud_id) throw new Error('not sent')
  await api.updateNote(there.cloud_id, { note: 'from another phone' })
  saveLocalNote('b', '310001', {})
  await sendWithoutReply()
  restoreNotes([{ ...there, note: 'from another phone', was: [] }])
  saveLocalNote('c', getNotes().find(({ note }) => note === 'b')?.related_id ?? '', {})
  await sendWaitingNotes()
  expect(await inCloud()).toEqual(['c', 'from another phone'])
})

test.each([
  ['310001', sendWaitingNotes],
  ['310001', sendWithoutReply],
  ['31_1700000000000', sendWithoutReply],
])(
  'what is deleted on a dead line goes from the cloud when it is back, unless another phone has changed it: %s %o',
  async (relatedId, send) => {
    saveLocalNote('b', '310002', {})
    await sendWaitingNotes()
    const [{ id } = { id: 0 }] = (await api.listNotes(first)).results
    saveLocalNote('a', relatedId, {})
    await send()
    expect(await inCloud()).toEqual(['a', 'b'])
    await api.updateNote(id, { note: 'from another phone' })

    vi.spyOn(console, 'error').mockImplementation(() => {})
    const line = vi.spyOn(window, 'fetch').mockRejectedValue(new TypeError('the line is down'))
    expect(await standIns.remove(getNotes())).toBe('later')
    expect(getNotes()).toEqual([])
    line.mockRestore()
    expect(await cloudNotes.list(first)).toMatchObject({ rows: [{ note: 'from another phone' }], total: 1 })
    // written again meanwhile, it is another one
    saveLocalNote('a', relatedId, {})
    await sendWaitingNotes()
    await deletedNotes().flush()
    expect(await inCloud()).toEqual(['a', 'from another phone'])
    expect(getNotes().map(({ note }) => note)).toEqual(['a', 'from another phone'])
  },
)

test('a note at which the back end fails each time keeps no other from the cloud', async () => {
  saveLocalNote('the one it fails at', '310001', {})
  saveLocalNote('the next one', '310002', {})
  const send = window.fetch
  const failing = vi.spyOn(window, 'fetch').mockImplementation((...call) => {
    const fails = String(call[1]?.body).includes('fails at')
    return fails ? Promise.resolve(new Response('{}', { status: 500 })) : send(...call)
  })
  await sendWaitingNotes({ quiet: true })
  failing.mockRestore()
  expect(await inCloud()).toEqual(['the next one'])
  expect(getNotes().map(({ unsent }) => unsent)).toEqual([true, undefined])
})

test('what the user shortens or deletes while it or the notes before it are sent does not come back', async () => {
  const before = saveLocalNote('the one before', '310001', {})
  saveLocalNote('a line, and one too much', '310002', {})
  const deleted = saveLocalNote('deleted', '310003', {})
  const send = window.fetch
  let goOn = () => {}
  const slow = new Promise<void>((resolve) => {
    goOn = resolve
  })
  const line = vi.spyOn(window, 'fetch').mockImplementation(async (...call) => {
    if (String(call[1]?.body).includes('the one before')) await slow
    return send(...call)
  })
  const sending = sendWaitingNotes()
  expect(await deliverNote(saveLocalNote('a line', '310002', {}))).toBe('sent')
  removeLocalNotes([before.id, deleted.id])
  goOn()
  await sending
  line.mockRestore()
  expect(await inCloud()).toEqual(['a line'])
})

test('the same words with another picture are a note of their own', async () => {
  await api.createNote({ note: 'a', imgs: 'one.jpg' })
  saveLocalNote('a', '31_1700000000000', {}, { imgs: 'two.jpg' })
  await sendWaitingNotes()
  expect((await api.listNotes(first)).results.map(({ imgs }) => imgs)).toEqual(['two.jpg', 'one.jpg'])
})

test('a note that takes long is sent by nobody else meanwhile, also where keys are ignored', async () => {
  const send = window.fetch
  const line = vi.spyOn(window, 'fetch').mockImplementation(async (address, init) => {
    if (init?.method !== 'POST') return send(address, init)
    const { request_id: _, ...note } = JSON.parse(String(init.body))
    await new Promise((resolve) => setTimeout(resolve, 100))
    return send(address, { ...init, body: JSON.stringify(note) })
  })
  const first = deliverNote(saveLocalNote('a', '310001', {}))
  const waiting = sendWaitingNotes()
  const next = deliverNote(saveLocalNote('a b', '310001', {}))
  await Promise.all([first, waiting, next])
  line.mockRestore()
  expect(await inCloud()).toEqual(['a b'])
})

test('a note on its way goes to no other user who signs in meanwhile', async () => {
  saveLocalNote('a', '310001', {})
  await sendWaitingNotes()
  saveLocalNote('a b', '310001', {})
  const [send, token] = [window.fetch, getStorage('token')]
  const line = vi.spyOn(window, 'fetch').mockImplementation(async (...call) => {
    const reply = await send(...call)
    setToken('of another user')
    return reply
  })
  await sendWaitingNotes()
  line.mockRestore()
  setToken(token)
  expect(await inCloud()).toEqual(['a'])
  expect(getNotes()).toMatchObject([{ note: 'a b', unsent: true }])
})
