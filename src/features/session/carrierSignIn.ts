import type { Outcome } from '@/common/submitOnce'
import { findCarrier } from '@/platform/carrier'
import { hideLoading, showLoading, toast } from '@/platform/toast'
import { signInByCarrier } from './api'
import { setUpSession } from './setUpSession'
import { goHome, refuse } from './signIn'

/** A plugin's failure isn't always an `Error` */
const messageOf = (error: unknown) => (error as { message?: string } | undefined)?.message ?? String(error)

/** Leads through the carrier's view to a session. The app then moves on to the home tab. */
export async function signInWithCarrier(): Promise<Outcome> {
  const say = (text: string): false => {
    toast(text)
    return false
  }

  showLoading('请稍后', { blocks: false })
  let carrier: Awaited<ReturnType<typeof findCarrier>>
  try {
    carrier = await findCarrier()
  } catch (error) {
    return say(`获取服务提供商失败：${messageOf(error)}`)
  }
  if (!carrier) return say('未获取到服务提供商，请使用其他方式登录')

  try {
    await carrier.preLogin()
  } catch {
    return say('预登录失败：请打开手机流量开关后重试')
  }
  hideLoading()

  let confirmed: Awaited<ReturnType<typeof carrier.login>>
  try {
    confirmed = await carrier.login({ privacyTerms: { defaultCheckBoxState: false, textSize: 14 } })
  } catch (error) {
    const message = messageOf(error)
    if (message.includes('用户关闭验证界面')) return false
    carrier.closeAuthView()
    return say(`一键登录失败：${message}`)
  }

  const reply = await signInByCarrier(confirmed.accessToken, confirmed.openId)
  if (reply.code !== 200) return refuse(reply)
  carrier.closeAuthView()
  await setUpSession(reply.token)
  return goHome()
}
