import { signInPages } from '@/common/session'
import { clearAllDataOnUpdate } from '@/features/banks'
import { relaunch } from '@/platform/pageStack'
import { toast, whileLoading } from '@/platform/toast'
import { logOut } from './api'

/** Tells the back end, then removes the session and every question bank. Without a reply nothing is removed. */
export async function signOut(): Promise<void> {
  try {
    // a refusal is no reason to stay signed in
    await whileLoading('退出登录中...', logOut)
    clearAllDataOnUpdate()
    relaunch(signInPages.password)
  } catch (error) {
    console.error(error)
    // wherever the user is by now: whoever hands the phone on has to know
    toast('退出登录失败，请重试', { duration: 2000 })
  }
}
