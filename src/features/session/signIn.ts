/** What the three sign-in pages share. */
import { reasonOf } from '@/common/ajax'
import { useCountdown } from '@/common/countdown'
import { requireNetwork } from '@/common/network'
import { useSubmitOnce } from '@/common/submitOnce'
import { onPage } from '@/platform/page'
import { relaunch, switchTab } from '@/platform/pageStack'
import { toast } from '@/platform/toast'
import { homeRoute } from '@/routes'
import { sendCode } from './api'

export const AGREE_FIRST = '请仔细阅读并勾选《用户协议》和《隐私政策》'

/** Tells why the back end refused. */
export function refuse(reply: { msg?: string }): false {
  toast(reasonOf(reply), { duration: 2000 })
  return false
}

export const goHome = () => relaunch(homeRoute)

/** The back key leads home: below may lie a page that needs a user. */
export function leaveToHomeByBackKey(): void {
  onPage('backPress', () => switchTab(homeRoute))
}

/** The control that sends an SMS code and then counts down until another may be asked for. */
export function useSmsCode(phone: () => string) {
  const { left, start } = useCountdown()
  const { busy, submit } = useSubmitOnce(async () => {
    if (!(await requireNetwork())) return false
    const reply = await sendCode(phone())
    if (reply.code !== 0) return refuse(reply)
    start(60)
    return false
  })
  const ask = () => {
    if (!left.value) submit()
  }
  return { left, busy, ask }
}
