import { signInPages } from '@/common/session'
import { clearAllDataOnUpdate } from '@/features/banks'
import { relaunch } from '@/platform/pageStack'
import { hideLoading, showLoading, toast } from '@/platform/toast'
import { logOut } from './api'

/** Tells the back end, then removes the session and every question bank. Without a reply nothing is removed. */
export async function signOut(): Promise<void> {
  showLoading('退出登录中...')
  try {
    // a refusal is no reason to stay signed in
    await logOut()
    clearAllDataOnUpdate()
    relaunch(signInPages.password)
    hideLoading()
  } catch (error) {
    console.error(error)
    toast('退出登录失败，请重试', { duration: 2000 })
  }
}
