/** What pages ask of the phone when the user taps. Each tells the user by itself where the phone refuses. */
import { chooseAction } from '@/platform/actionSheet'
import { copyToClipboard, dial, systemInfo } from '@/platform/device'
import { shareByPhone } from '@/platform/share'
import { toast } from '@/platform/toast'
import { type SharedPage, type ShareService, shareServices } from '@/platform/wechat'
import { settings } from '@/settings'
import { $http, type CallOptions } from './ajax'
import { waitFor } from './known'
import { readList } from './listReply'

/** Full screen. What draws them comes with the first: the home tab needs none of it. */
export async function previewPictures(addresses: string[], first?: number): Promise<void> {
  const viewer = await waitFor(() => import('@/platform/pictureViewer'), { blocks: false })
  viewer?.showPictures(addresses, first)
}

/** `asks`: first shows the number, with "呼叫" below it. An iPhone asks by itself, and always. */
export async function callNumber(given: string | number, { asks = false } = {}): Promise<void> {
  if (!given) return
  const number = String(given)
  if (asks && systemInfo().system !== 'ios' && (await chooseAction([{ name: number }, { name: '呼叫' }])) !== 1) return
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

const wechatService = async () => (await shareServices()).find((service) => service.id === 'weixin')
const tellNoWechat = () => toast('当前环境不支持微信操作', { icon: 'fail' })

async function findWechat(): Promise<ShareService | undefined> {
  const wechat = await wechatService()
  if (!wechat) tellNoWechat()
  return wechat
}

/** WeChat tells the user how it went; the app says nothing of its own. */
const leaveToWechat = (error: unknown) => console.log('wechat', error)

const shareTargets = [
  { name: '微信', icon: '/static/images/share-1.png', to: 'chat' },
  { name: '朋友圈', icon: '/static/images/share-2.png', to: 'timeline' },
] as const

/**
 * Asks where to, then shares the page; with the app's logo unless it has a picture of its own. Where the app can't speak
 * to WeChat, the phone's own list of apps leads there, too.
 */
export async function sharePage(given: Omit<SharedPage, 'picture'> & { picture?: string }): Promise<void> {
  const page = { picture: new URL('/static/logos/logo.jpg', location.origin).href, ...given }
  const wechat = await wechatService()
  if (!wechat) {
    if (!(await shareByPhone(page))) tellNoWechat()
    return
  }
  const target = shareTargets[(await chooseAction([...shareTargets])) ?? -1]
  if (target) await wechat.sharePage(page, target.to).catch(leaveToWechat)
}

/** Lets the user say in WeChat who they are; nothing when they don't. */
export async function weChatCode(): Promise<string | undefined> {
  return (await (await findWechat())?.authorize().catch(leaveToWechat)) || undefined
}

/** Opens the customer-service chat behind a link. Without one WeChat opens the company's customer service as a whole. */
export async function openChat(findLink: () => Promise<string>): Promise<void> {
  const url = await waitFor(findLink)
  if (url === undefined) return
  const chat = { corpid: settings.wechatCorpId, url }
  await (await findWechat())?.openCustomerServiceChat(chat).catch(leaveToWechat)
}

/** Opens the crews' mini-program in WeChat. */
export async function openMiniProgram(): Promise<void> {
  const program = { id: settings.crewMiniProgram, path: 'pages/index/index' }
  await (await findWechat())?.launchMiniProgram(program).catch(leaveToWechat)
}

/** What the back end keeps under this title, to be changed without a new app. */
export const getConfig = async (title: string, options?: CallOptions) =>
  readList<{ content: string }>(await $http.get('/services/api/config/', { title }, options)).rows

const configTexts = new Map<string, string>()

/** The text under this title as it is by now, else as it was last; empty where it isn't known. */
export async function configText(title: string): Promise<string> {
  const [row] = await getConfig(title, { quiet: true }).catch(() => [])
  if (row) configTexts.set(title, row.content)
  return configTexts.get(title) ?? ''
}

/** Opens the customer-service chat whose link the back end keeps under this title. */
export const openServiceChat = (title: string) => openChat(() => configText(title))
