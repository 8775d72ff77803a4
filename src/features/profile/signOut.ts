import { endOwnSession } from '@/features/session'
import { takeBackPress } from '@/platform/pageStack'
import { toast, whileLoading } from '@/platform/toast'
import { logOut } from './api'

/**
 * Tells the back end, then removes the session and every question bank. Without a reply nothing is removed, until the
 * back end refuses this session: then it has heard.
 */
export async function signOut(): Promise<void> {
  // the end of the session would close whatever the user has gone on to
  const giveBack = takeBackPress(() => {})
  try {
    await whileLoading('退出登录中...', () => endOwnSession('signOut', logOut))
  } catch (error) {
    console.error(error)
    // wherever the user is by now: whoever hands the phone on has to know
    toast('退出登录失败，请重试', { duration: 2000 })
  } finally {
    giveBack()
  }
}
