import type { ApiResponse } from '@/common/ajax'
import { releaseNotes } from '@/common/notes'
import { forgetOwner, SYNC_TIME } from '@/common/owners'
import { clearSession, getUser, signInPages, storeUser } from '@/common/session'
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
/** Milliseconds for the question whether there still is a session */
const PATIENCE = 8_000

/** Goes with the session, or once the back end has shown that there still is one */
const UNANSWERED = 'unansweredEnd'

export const endOwnSession = (end: End) => ends[end]()

/** A refusal from now on is no sign of somebody else. */
export const expectEnd = (end: End) => setStorage(UNANSWERED, end)

/**
 * The call that ends the session. Without an answer it may have ended all the same: then the back end refuses it, now or
 * whenever it can be reached again.
 */
export async function askToEnd(end: End, call: () => Promise<ApiResponse>): Promise<ApiResponse> {
  try {
    return await call()
  } catch (error) {
    expectEnd(end)
    const reply = await getUser({ quiet: true, skip401: true, patience: PATIENCE }).catch(() => undefined)
    if (String(reply?.code) === '401') return { code: 200 }
    if (reply?.user) storeUser(reply.user)
    throw error
  }
}

/**
 * Ends the session as the user wanted it. False where the refusal has another reason. It may be days later: what has been
 * practised since stays, and waits for its user.
 */
export function endAsExpected(): boolean {
  const end = getStorage<End | ''>(UNANSWERED)
  if (!end) return false
  clearOverPages()
  if (end === 'signOut') {
    clearSession()
    relaunch(signInPages.password)
  } else endOwnSession(end)
  return true
}
