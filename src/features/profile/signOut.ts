import { askToEnd, endOwnSession, expectEnd } from '@/features/session'
import { takeBackPress } from '@/platform/pageStack'
import { getStorage } from '@/platform/storage'
import { toast, whileLoading } from '@/platform/toast'
import { logOut } from './api'

/**
 * Tells the back end, then removes the session and every question bank. Without a reply nothing is removed, until the
 * back end refuses this session: then it has heard.
 */
export async function signOut(): Promise<void> {
  const token = getStorage('token')
  expectEnd('signOut')
  // the end of the session would close whatever the user has gone on to
  const giveBack = takeBackPress(() => {})
  try {
    // a refusal is no reason to stay signed in
    await whileLoading('退出登录中...', () => askToEnd('signOut', logOut))
    // else another call's refusal was faster
    if (getStorage('token') === token) endOwnSession('signOut')
  } catch (error) {
    console.error(error)
    // wherever the user is by now: whoever hands the phone on has to know
    toast('退出登录失败，请重试', { duration: 2000 })
  } finally {
    giveBack()
  }
}
