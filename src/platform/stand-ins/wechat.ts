/** Plays WeChat where the app runs against the sample back end: a dialog shows what WeChat would. */
import { request } from '@/platform/http'
import { showModal } from '@/platform/modal'
import type { ShareService } from '@/platform/wechat'

const targets = { chat: '发送给朋友', timeline: '分享到朋友圈' }

export const wechat: ShareService = {
  id: 'weixin',
  async openCustomerServiceChat({ corpid, url }) {
    await showModal({
      title: '微信客服（模拟）',
      content: `企业：${corpid}\n会话：${url}`,
      cancel: null,
      confirm: '返回应用',
    })
  },
  async launchMiniProgram({ id, path }) {
    await showModal({ title: '微信小程序（模拟）', content: `${id}\n${path}`, cancel: null, confirm: '返回应用' })
  },
  async authorize() {
    const agreed = await showModal({
      title: '微信授权（模拟）',
      content: 'Kelvaro申请绑定您的微信账号',
      confirm: '同意',
    })
    if (!agreed) throw new Error('authorization cancelled')
    const { body } = await request({ method: 'POST', url: '/stand-ins/wechat-code', data: {} })
    return (body as { code: string }).code
  },
  async sharePage({ title, summary, link }, to) {
    const sent = await showModal({
      title: `${targets[to]}（模拟）`,
      content: [{ strong: title }, `\n${summary}\n${link}`],
      confirm: '发送',
    })
    if (!sent) throw new Error('share cancelled')
  },
}
