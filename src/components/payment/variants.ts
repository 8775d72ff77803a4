/** The data of the payment dialogs: their channels, where the two differ, and which page follows. */
import type { Route } from '@/platform/pageStack'
import type { PaymentProviders } from '@/platform/payments'

/** 3 WeChat Pay, 5 Alipay, 1 the coin balance, which the seller settles itself, 10 Apple in-app purchase */
export type PayType = 3 | 5 | 1 | 10

interface Channel {
  label: string
  note?: string
  icon: string
  /** The payment service of the phone that it needs */
  provider?: keyof PaymentProviders
}

export const channels: Record<PayType, Channel> = {
  3: { label: '微信支付', note: '亿万用户的选择，更快更安全', icon: '/static/english/wxpay.png', provider: 'wxpay' },
  5: { label: '支付宝支付', icon: '/static/english/alipay.png', provider: 'alipay' },
  1: { label: '航运币支付', icon: '/static/english/hybpay.png' },
  10: { label: 'IOS内支付', icon: '/static/english/apple_pay.png', provider: 'appleiap' },
}

export interface Variant {
  /** All but Apple's, in the order in which they are listed */
  channels: PayType[]
  hasVouchers: boolean
  heading: string
  /** Beside the heading, unless the seller says it in its own place */
  headingNote: string
  /** Before and inside the confirm control */
  barLabel: string
  currency: string
  confirm: string
  /** A seller that hides the pay bar hides the channels with it */
  hidesWhole: boolean
  blocksScreen: boolean
  tellsAlipayFailure: boolean
  successIcon: 'success' | undefined
  /** How long the success stays before the next page, in milliseconds */
  wait: number
  receiptCheck: string
}

export const variants = {
  payment: {
    channels: [3, 5, 1],
    hasVouchers: true,
    heading: '选择支付方式',
    headingNote: '',
    barLabel: '支付金额',
    currency: '¥ ',
    confirm: ' 确认支付',
    hidesWhole: false,
    blocksScreen: true,
    tellsAlipayFailure: false,
    successIcon: 'success',
    wait: 1500,
    receiptCheck: '/pay/result/applePay',
  },
  paymentHgh: {
    channels: [3, 5],
    hasVouchers: false,
    heading: '请选择支付方式',
    headingNote: '在线支付不支持退款',
    barLabel: '',
    currency: '￥',
    confirm: '确认支付',
    hidesWhole: true,
    blocksScreen: false,
    tellsAlipayFailure: true,
    successIcon: undefined,
    wait: 1000,
    receiptCheck: '/services/api/kvopay/applePay/',
  },
} satisfies Record<string, Variant>

export const assistantTab = '/pages/discover/index'
export const orderList = '/pages/mine/enterpriseOrder/myOrder'

/** Where a buyer finds what was bought, by the seller's `tiaoType`; everything else is in the order list. */
export const purchasePages: Record<string, Route> = {
  agency: '/pages/jobs/agency-fee/agency-fee',
  jyfw: '/pages/home/creditEquity/hjwcbd/my-order/my-order',
  baoming: '/pages/sign-up/registrationOrder/registrationOrder',
}
