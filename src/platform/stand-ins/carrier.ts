/** Plays the carrier where the phone has none: one number for each installation, confirmed by a dialog. */
import type { Carrier } from '@/platform/carrier'
import { request } from '@/platform/http'
import { showModal } from '@/platform/modal'
import { getStorage, setStorage } from '@/platform/storage'

const KEY = 'stand-in-sim-number'

function simNumber(): string {
  if (!getStorage(KEY)) setStorage(KEY, `136${String(Math.random()).slice(2, 10).padEnd(8, '0')}`)
  return getStorage(KEY)
}

export const carrier: Carrier = {
  async preLogin() {},
  async login() {
    const number = simNumber()
    const confirmed = await showModal({
      title: '运营商认证（模拟）',
      content: `本机号码 ${number.slice(0, 3)}****${number.slice(-4)}`,
      cancel: '关闭',
      confirm: '一键登录',
    })
    if (!confirmed) throw new Error('用户关闭验证界面')
    const { body } = await request({ method: 'POST', url: '/stand-ins/carrier', data: { number } })
    return body as { accessToken: string; openId: string }
  },
  closeAuthView() {},
}
