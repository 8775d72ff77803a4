/** What the three sign-in pages share. */
import { reasonOf } from '@/common/ajax'
import { leaveAfter, stay } from '@/common/submitOnce'
import { relaunch, switchTab } from '@/platform/pageStack'
import { homeRoute } from '@/routes'

export const AGREE_FIRST = '请仔细阅读并勾选《用户协议》和《隐私政策》'

/** Tells why the back end refused. */
export const refuse = (reply: { msg?: string }) => stay(reasonOf(reply), { duration: 2000 })

export const toHome = () => relaunch(homeRoute)

/** What follows a sign-in that succeeded. */
export const goHome = (wait = 0) => leaveAfter(wait, toHome)

/** Where the back key leads: below may lie a page that needs a user. */
export const leaveToHome = () => switchTab(homeRoute)
