import { type ApiResponse, done } from '@/common/ajax'
import { releaseNotes } from '@/common/notes'
import { forgetOwner, SYNC_TIME } from '@/common/owners'
import { clearSession, getUser, signInPages, storeUser } from '@/common/session'
import { untilSessionEnd } from '@/common/token'
import { clearAllDataOnUpdate } from '@/features/banks'
import { relaunch, topPage } from '@/platform/pageStack'
import { getStorage, removeStorage } from '@/platform/storage'
import { toast } from '@/platform/toast'
import { homeRoute } from '@/routes'
import { type End, expectEnd, expectedEnd, expectNoEnd, forceSignOut } from './forcedSignOut'

/** The ways in which users end their session by themselves, and what becomes of the phone. */
const ends: Record<End, () => void> = {
  signOut() {
    clearAllDataOnUpdate()
    relaunch(signInPages.password)
  },
  /** The question banks stay on the phone. */
  deletion() {
    const wasSignedIn = getStorage('token') !== ''
    clearSession()
    removeStorage(SYNC_TIME)
    // the records would take what is practised from now on along to a user who is no more
    forgetOwner('records')
    releaseNotes()
    toast('账号注销成功')
    // whatever page the user is on by then: it belonged to the account, unless the session had ended before
    const leave = () => topPage()?.route.startsWith('/pages/login/') || relaunch(homeRoute)
    if (wasSignedIn) setTimeout(leave, 1000)
  },
}

/** Milliseconds for the question whether there still is a session, after a call that has kept the user waiting already */
const PATIENCE = 4_000
const isRefused = (reply?: ApiResponse) => String(reply?.code) === '401'

/**
 * Ends the session as the user wants it, once `call` has told the back end. Without an answer it may have ended all the
 * same: then the back end refuses it, now or whenever it can be reached again.
 */
export async function endOwnSession(end: End, call: () => Promise<ApiResponse>): Promise<ApiResponse> {
  const session = untilSessionEnd()
  const isFirstTry = !expectedEnd()
  // another call may be refused before this one has its answer
  expectEnd(end)
  const lost: ApiResponse = { code: 401 }
  const reply = await call().catch(async (error) => {
    const there = await getUser({ quiet: true, skip401: true, patience: PATIENCE }).catch(() => undefined)
    if (there?.user) storeUser(there.user)
    if (isRefused(there) || session.aborted) return lost
    throw error
  })
  // the user hears how the session has ended
  if (isRefused(reply)) reply.told = true
  // another call was refused first: what is still to come is the news that the account is gone, unless somebody has signed in
  if (session.aborted && (end !== 'deletion' || !done(reply) || getStorage('token'))) return reply
  // a refusal is no reason to stay signed in
  if (end === 'signOut' || done(reply)) ends[end]()
  else {
    // it has another reason than the user's wish
    if (!isRefused(reply) || (isFirstTry && reply !== lost)) expectNoEnd()
    if (isRefused(reply)) void forceSignOut()
  }
  return reply
}
