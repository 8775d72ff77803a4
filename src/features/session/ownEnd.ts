import { releaseNotes } from '@/common/notes'
import { forgetOwner, SYNC_TIME } from '@/common/owners'
import { clearSession, signInPages } from '@/common/session'
import { clearAllDataOnUpdate } from '@/features/banks'
import { clearOverPages, relaunch } from '@/platform/pageStack'
import { getStorage, removeStorage, setStorage } from '@/platform/storage'
import { toast } from '@/platform/toast'
import { homeRoute } from '@/routes'

/** The ways in which users end their session by themselves, and what becomes of the phone. */
const ends = {
  signOut() {
    clearAllDataOnUpdate()
    relaunch(signInPages.password)
  },
  /** The question banks stay on the phone. */
  deletion() {
    clearSession()
    removeStorage(SYNC_TIME)
    // the records would take what is practised from now on along to a user who is no more
    forgetOwner('records')
    releaseNotes()
    toast('账号注销成功')
    // whatever page the user is on by then: it belonged to the account
    setTimeout(() => relaunch(homeRoute), 1000)
  },
}
type End = keyof typeof ends

/** Goes with the session, or once the back end has shown that there still is one */
const UNANSWERED = 'unansweredEnd'

export const endOwnSession = (end: End) => ends[end]()

/** Nobody has answered: the session may have ended all the same, which the next refusal will tell. */
export const expectEnd = (end: End) => setStorage(UNANSWERED, end)

/** Ends the session as the user wanted it. False where the refusal has another reason. */
export function endAsExpected(): boolean {
  const end = getStorage<End | ''>(UNANSWERED)
  if (!end) return false
  clearOverPages()
  endOwnSession(end)
  return true
}
