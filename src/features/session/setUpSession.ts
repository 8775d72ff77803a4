import { askIsCompany, clearSession, getUser, storeUser, userId } from '@/common/session'
import { setToken } from '@/common/token'
import { countProgress } from '@/features/banks'
import { getStorage, setStorage } from '@/platform/storage'
import { unlessLeft } from './api'

/** Nobody waits for it: without an answer it is asked again when it is needed. */
async function findCompany(): Promise<void> {
  const company = await askIsCompany()
  if (company !== undefined) setStorage('userIsCompany', company)
}

/**
 * Makes the phone this user's, after a sign-in that succeeded. Nothing of the former session is left. Where the user's
 * record can't be had, there is no session at all, as the user is told.
 */
export async function setUpSession(token: string): Promise<void> {
  clearSession()
  setToken(token)
  findCompany().catch((error) => console.error(error))
  const reply = await unlessLeft(getUser()).catch((error) => {
    // whoever has left may have signed in otherwise
    if (getStorage('token') !== token) throw error
    // the app asks for the record by itself, too, and may have had its answer
    if (userId() !== '') return undefined
    setToken()
    throw error
  })
  if (reply?.code === 200 && reply.user) storeUser(reply.user)
  if (userId() !== '') countProgress()
  else {
    setStorage('userInfo', {})
    setStorage('userDetail', {})
    setStorage('user_id', '')
  }
}
