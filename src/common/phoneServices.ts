/** What pages ask of the phone when the user taps. Each tells the user by itself where the phone refuses. */
import { copyToClipboard, dial } from '@/platform/device'
import { toast } from '@/platform/toast'
import { type SharedPage, type ShareService, shareServices } from '@/platform/wechat'
import { settings } from '@/settings'
import { $http } from './ajax'

export { showPictures as previewPictures } from '@/platform/device'

export async function callNumber(number: string): Promise<void> {
  if (await dial(number)) return
  toast('请打开手机授权通话（点击确定后在权限中授权通话功能）,Kelvaro将使用上述信息联系Kelvaro人工客服、企业等', {
    icon: 'fail',
    duration: 4000,
  })
}

export async function copyText(text: string, success = '复制成功'): Promise<void> {
  try {
    await copyToClipboard(text)
    toast(success, { icon: 'success' })
  } catch {
    toast('复制失败，请重试')
  }
}

async function findWechat(): Promise<ShareService | undefined> {
  const wechat = (await shareServices()).find((service) => service.id === 'weixin')
  if (!wechat) toast('当前环境不支持微信操作', { icon: 'fail' })
  return wechat
}

/** WeChat tells the user how it went; the app says nothing of its own. */
const leaveToWechat = (error: unknown) => console.log('wechat', error)

export async function sharePage(page: SharedPage, to: 'chat' | 'timeline'): Promise<void> {
  await (await findWechat())?.sharePage(page, to).catch(leaveToWechat)
}

/** Opens the customer-service chat behind a link. */
export async function openChat(url: string): Promise<void> {
  const chat = { corpid: settings.wechatCorpId, url }
  await (await findWechat())?.openCustomerServiceChat(chat).catch(leaveToWechat)
}

/** The back end's run-time setting under this title; empty where it has none. */
export async function configContent(title: string, showLoading = false): Promise<string> {
  const reply = await $http.get<{ results?: { content: string }[] }>('/services/api/config/', { title }, showLoading)
  return reply.results?.[0]?.content ?? ''
}

/** Opens the customer-service chat whose link the back end keeps under this title. */
export async function openServiceChat(title: string): Promise<void> {
  // without a link WeChat opens the company's customer service as a whole
  await openChat(await configContent(title, true).catch(() => ''))
}
