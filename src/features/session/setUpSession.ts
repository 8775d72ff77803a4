import { askIsCompany, clearSession, storeUser, userId } from '@/common/session'
import { countProgress, stopInstalling } from '@/features/banks'
import { setStorage } from '@/platform/storage'
import { getUser } from './api'

/** Makes the phone this user's, after a sign-in that succeeded. Nothing of the former session is left. */
export async function setUpSession(token: string): Promise<void> {
  // it would bring the former user's records
  if (userId() !== '') stopInstalling()
  clearSession()
  setStorage('token', token)
  const { code, user } = await getUser()
  if (code === 200 && user) {
    storeUser(user)
    countProgress()
  } else {
    setStorage('userInfo', {})
    setStorage('userDetail', {})
    setStorage('user_id', '')
  }
  const company = await askIsCompany()
  if (company !== undefined) setStorage('userIsCompany', company)
}
