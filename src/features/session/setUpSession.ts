import { clearSession, storeUser } from '@/common/session'
import { setStorage } from '@/platform/storage'
import { getIsCompany, getUser } from './api'

/** Makes the phone this user's, after a sign-in that succeeded. Nothing of the former session is left. */
export async function setUpSession(token: string): Promise<void> {
  clearSession()
  setStorage('token', token)
  const { code, user } = await getUser()
  if (code === 200 && user) storeUser(user)
  else {
    setStorage('userInfo', {})
    setStorage('userDetail', {})
    setStorage('user_id', '')
  }
  setStorage('userIsCompany', (await getIsCompany()).data === 1)
}
