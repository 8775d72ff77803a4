import { expect, test, vi } from 'vitest'
import { createApp } from 'vue'
import { claimNotes, getNotes } from '@/common/notes'
import { openStorage, setStorage } from '@/platform/storage'
import { useNoteEditor } from './useNoteEditor'

const signIn = (id: number) => {
  setStorage('user_id', id)
  claimNotes(id)
}

test('a note whose pictures take long is none of the next user', async () => {
  await openStorage('note-editor')
  vi.spyOn(console, 'error').mockImplementation(() => {})
  signIn(1)
  const pictures = async () => {
    signIn(2)
    return ['one.jpg']
  }
  const { text, submit } = createApp({}).runWithContext(() => useNoteEditor(pictures, () => true))
  text.value = "the first user's"
  await submit()
  expect(getNotes()).toEqual([])
  signIn(1)
  expect(getNotes()).toMatchObject([{ note: "the first user's", unsent: true }])
})
