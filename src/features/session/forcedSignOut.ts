import { clearSession, signInPages } from '@/common/session'
import { clearAllBanks } from '@/features/banks'
import { showModal } from '@/platform/modal'
import { clearOverPages, relaunch } from '@/platform/pageStack'
import { getStorage, removeStorage, setStorage } from '@/platform/storage'
import { toast } from '@/platform/toast'

/** How the user has asked for the end of the session, as long as nobody has answered. Goes with the session */
const UNANSWERED = 'unansweredEnd'
export type End = 'signOut' | 'deletion'

export const expectedEnd = (): End | '' => getStorage(UNANSWERED)

/** A refusal from now on is no sign of somebody else. */
export const expectEnd = (end: End) => setStorage(UNANSWERED, end)
export const expectNoEnd = () => removeStorage(UNANSWERED)

/**
 * Nobody can tell whether the user's wish has ended the session, or another phone. What has been practised stays, and
 * waits for its user.
 */
function endAsExpected(end: End): void {
  clearOverPages()
  clearSession()
  relaunch(signInPages.password)
  if (end === 'deletion') toast('没有收到注销结果，请重新登录查看', { duration: 3000 })
}

let sessionModalOpen = false

/** The account was signed in elsewhere: ends the session at once, and clears the phone when the user has read why. */
export async function forceSignOut(): Promise<void> {
  // a guest has no session to end
  if (!sessionModalOpen && !getStorage('token')) return
  const end = expectedEnd()
  if (end) return endAsExpected(end)
  clearSession()
  if (sessionModalOpen) {
    relaunch(signInPages.password)
    return
  }
  sessionModalOpen = true
  // an open question would hold the notice back
  clearOverPages()
  const confirmed = await showModal({
    title: '账号异地登录提示',
    content:
      '检测到您的账号异地登录，如您的答题记录未能一键同步，则数据会丢失且无法找回，请勿轻易分享您的账号信息给他人！',
    cancel: null,
    confirm: '我知道了',
    outlives: true,
  }).finally(() => {
    sessionModalOpen = false
  })
  if (!confirmed) return
  clearAllBanks()
  relaunch(signInPages.password)
}
