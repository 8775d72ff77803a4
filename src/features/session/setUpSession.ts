import { askIsCompany, clearSession, getUser, storeUser, userId } from '@/common/session'
import { countProgress, stopInstalling } from '@/features/banks'
import { getStorage, removeStorage, setStorage } from '@/platform/storage'
import { unlessLeft } from './api'

/**
 * Makes the phone this user's, after a sign-in that succeeded. Nothing of the former session is left. Where the user's
 * record can't be had, there is no session at all, as the user is told.
 */
export async function setUpSession(token: string): Promise<void> {
  // it would bring the former user's records
  if (userId() !== '') stopInstalling()
  clearSession()
  setStorage('token', token)
  // both at once, as a slow line takes its time for each; without an answer this is asked again when it is needed
  const asked = askIsCompany().catch((error) => void console.error(error))
  const { code, user } = await unlessLeft(getUser()).catch((error) => {
    // whoever has left may have signed in otherwise
    if (getStorage('token') === token) removeStorage('token')
    throw error
  })
  if (code === 200 && user) {
    storeUser(user)
    countProgress()
  } else {
    setStorage('userInfo', {})
    setStorage('userDetail', {})
    setStorage('user_id', '')
  }
  const company = await asked
  if (company !== undefined) setStorage('userIsCompany', company)
}
