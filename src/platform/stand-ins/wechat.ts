/** Plays WeChat where the app runs against the sample back end: a dialog shows what WeChat would. */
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
  async sharePage({ title, summary, link }, to) {
    const sent = await showModal({
      title: `${targets[to]}（模拟）`,
      content: [{ strong: title }, `\n${summary}\n${link}`],
      confirm: '发送',
    })
    if (!sent) throw new Error('share cancelled')
  },
}
