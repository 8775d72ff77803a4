import { type Outcome, stay } from '@/common/submitOnce'
import { type Carrier, findCarrier } from '@/platform/carrier'
import { untilLeft } from '@/platform/pageStack'
import { whileLoading } from '@/platform/toast'
import { signInByCarrier } from './api'
import { setUpSession } from './setUpSession'
import { goHome, refuse } from './signIn'

/** A plugin's failure isn't always an `Error` */
const messageOf = (error: unknown) => (error as { message?: string } | undefined)?.message ?? String(error)

/** Gives the carrier once it can open its view, or says why it can't. */
async function findReadyCarrier(): Promise<Carrier | string> {
  let carrier: Carrier | undefined
  try {
    carrier = await findCarrier()
  } catch (error) {
    return `获取服务提供商失败：${messageOf(error)}`
  }
  if (!carrier) return '未获取到服务提供商，请使用其他方式登录'
  return carrier.preLogin().then(
    () => carrier,
    () => '预登录失败：请打开手机流量开关后重试',
  )
}

/** Leads through the carrier's view to a session. The app then moves on to the home tab. */
export async function signInWithCarrier(): Promise<Outcome> {
  const left = untilLeft()
  const carrier = await whileLoading('请稍后', findReadyCarrier, { blocks: false })
  if (typeof carrier === 'string') return stay(carrier)
  // its view would lie over another page
  if (left.aborted) return false

  let confirmed: Awaited<ReturnType<typeof carrier.login>>
  try {
    confirmed = await carrier.login({ privacyTerms: { defaultCheckBoxState: false, textSize: 14 } })
  } catch (error) {
    const message = messageOf(error)
    if (message.includes('用户关闭验证界面')) return false
    carrier.closeAuthView()
    return stay(`一键登录失败：${message}`)
  }

  const reply = await signInByCarrier(confirmed.accessToken, confirmed.openId).catch((error) => {
    carrier.closeAuthView()
    throw error
  })
  if (reply.code !== 200) return refuse(reply)
  carrier.closeAuthView()
  await setUpSession(reply.token)
  return goHome()
}
