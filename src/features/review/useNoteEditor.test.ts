/*
 * Changes the user in the middle of saving a note with a picture, and checks on whose side the
 * note ends up. The phone's notes are claimed per user, so signing in again shows each user's own.
 */
import { expect, test, vi } from 'vitest'
import { createApp } from 'vue'
import { claimNotes, getNotes } from '@/common/notes'
import { setToken } from '@/common/token'
import { uploadPicture } from '@/common/uploadPicture'
import { openStorage, setStorage } from '@/platform/storage'
import { useNoteEditor } from './useNoteEditor'

const signIn = (id: number, token: string) => {
  setToken(token)
  setStorage('user_id', id)
  claimNotes(id)
}

test('a note whose pictures take long is none of the next user', async () => {
  await openStorage('note-editor')
  vi.spyOn(console, 'error').mockImplementation(() => {})
  const user = { username: '15300000009', code: '123456' }
  const reply = await fetch('/revarad-api/loginSms', { method: 'POST', body: JSON.stringify(user) })
  signIn(1, (await reply.json()).token)
  // The upload starts as user 1, and user 2 signs in before its reply is awaited, so the rest of
  // the save runs in the second session.
  const pictures = async () => {
    const sending = uploadPicture(new File(['GIF89a'], 'one.gif'))
    signIn(2, 'of another user')
    const address = await sending
    return address ? [address] : undefined
  }
  // Gives the composable an app context without mounting a component.
  const { text, submit } = createApp({}).runWithContext(() => useNoteEditor(pictures, () => true))
  text.value = "the first user's"
  await submit()
  expect(getNotes()).toEqual([])
  signIn(1, '')
  // Back with its writer, the note is there with its words and still counts as unsent.
  expect(getNotes()).toMatchObject([{ note: "the first user's", unsent: true }])
})
