import { clearSession, signInPages } from '@/common/session'
import { clearAllBanks, stopInstalling } from '@/features/banks'
import { showModal } from '@/platform/modal'
import { clearOverPages, relaunch } from '@/platform/pageStack'
import { getStorage } from '@/platform/storage'
import { endAsExpected } from './ownEnd'

let sessionModalOpen = false

/** The account was signed in elsewhere: ends the session at once, and clears the phone when the user has read why. */
export async function forceSignOut(): Promise<void> {
  // a guest has no session to end
  if (!sessionModalOpen && !getStorage('token')) return
  if (endAsExpected()) return
  clearSession()
  stopInstalling()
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
