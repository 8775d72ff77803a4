/** Everything on the profile tab and in the settings that opens a page. */
import type { Component } from 'vue'
import { requireSignIn } from '@/common/session'
import { openOutside } from '@/components/web-view/openOutside'
import { routes as classes } from '@/features/classes/routes'
import { routes as credit } from '@/features/credit/routes'
import { routes as services } from '@/features/services/routes'
import { openPage, type QueryValues, type Route } from '@/platform/pageStack'
import { settings } from '@/settings'
import IconAnchor from '~icons/ph/anchor-duotone'
import IconBarbell from '~icons/ph/barbell-duotone'
import IconBoat from '~icons/ph/boat-duotone'
import IconTeacher from '~icons/ph/chalkboard-teacher-duotone'
import IconGear from '~icons/ph/gear-bold'
import IconGift from '~icons/ph/gift-duotone'
import IconVoucher from '~icons/ph/hand-coins-duotone'
import IconHeadset from '~icons/ph/headset-bold'
import IconQrCode from '~icons/ph/qr-code-bold'
import IconReceipt from '~icons/ph/receipt-duotone'
import IconTicket from '~icons/ph/ticket-duotone'
import { routes } from './routes'

export interface Entry {
  text: string
  icon?: Component
  route?: Route
  query?: QueryValues
  /** An outside page, in place of one of the app's */
  url?: string
  /** Opens for guests, too; all others ask them to sign in */
  forGuests?: true
}

/** Opens the entry's page, or asks a guest to sign in where it needs a user. */
export function openEntry({ route, query, url, forGuests }: Entry, more: QueryValues = {}): void {
  if (!forGuests && !requireSignIn('password', { asks: true })) return
  if (route) openPage(route, { ...query, ...more })
  else if (url) openOutside(url)
}

export const customerService: Entry = {
  text: '联系客服',
  icon: IconHeadset,
  route: routes.support,
  forGuests: true,
}
export const shareCode: Entry = { text: '邀请好友', icon: IconQrCode, route: '/pages/mine/shareCode/shareCode' }
export const systemSettings: Entry = {
  text: '设置',
  icon: IconGear,
  route: '/pages/mine/systemSettings/systemSettings',
}

export const editProfile: Entry = { text: '编辑资料', route: routes.edit, forGuests: true }
export const buyCredits: Entry = {
  text: '购买次数',
  route: '/pages/home/answerPage/moneyPage/moneyPage',
  forGuests: true,
}

export const withdraw: Entry = { text: '去提现', route: '/pages/mine/myWallet/myWallet' }
export const assets: Entry[] = [
  { text: '优惠券', icon: IconTicket, route: '/pages/mine/myWallet/coupon/coupon' },
  { text: '查订单', icon: IconReceipt, route: '/pages/mine/enterpriseOrder/myOrder' },
]

export const invitation: Entry = {
  text: '推广有礼',
  icon: IconGift,
  route: '/pages/mine/recommend/politeInvitation',
}
export const voucher: Entry = {
  text: '兑换代金券',
  icon: IconVoucher,
  route: '/pages/mine/recommend/invitationCode',
}
export const tools: Entry[] = [
  invitation,
  voucher,
  { text: '免费找船', icon: IconBoat, route: credit.shipRequest },
  {
    text: '强化训练班',
    icon: IconBarbell,
    route: services.trainingOffer,
    query: { types: 'yypgqhb' },
    forGuests: true,
  },
  { text: 'Morvane船员', icon: IconAnchor, route: services.crewApp },
  { text: '老师建班认证', icon: IconTeacher, route: classes.certification },
]

export const password: Entry = { text: '设置/修改密码', route: routes.password }
export const versionCheck: Entry = { text: '版本检测', route: '/pages/mine/aboutUs/aboutUs', forGuests: true }
export const fontSize: Entry = { text: '字体大小', route: '/pages/mine/fontSize/fontSize', forGuests: true }

export const legalEntries: Entry[] = [
  { text: '个人信息收集清单', route: '/pages/mine/personal-information/personal-information' },
  {
    text: '第三方个人信息共享清单',
    route: '/pages/mine/thirdParty-personal-information/thirdParty-personal-information',
    forGuests: true,
  },
  { text: '营业执照', route: '/pages/mine/businessLicense/businessLicense', forGuests: true },
  { text: '人力资源服务许可证', route: '/pages/mine/humanResources/humanResources', forGuests: true },
  { text: '隐私政策', url: settings.privacyPolicy, forGuests: true },
  { text: '注销账户', route: '/pages/mine/deleteAccount/deleteAccount' },
]
