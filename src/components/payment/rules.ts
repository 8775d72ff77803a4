/** What the payment dialogs decide, without screen or phone. */

import type { Outcome } from '@/common/submitOnce'
import type { CartLine } from '@/common/unsettledOrders'
import type { Route } from '@/platform/pageStack'
import { assistantTab, orderList, type PayType, purchasePages, type Variant } from './variants'

/** What every seller may set. */
interface SellerOptions {
  /** Yuan */
  payText2?: string | number
  /** On an iPhone, too, the ordinary channels in place of Apple's */
  isShop?: boolean
  /** Ids of what is sold, where the page sells several things: a second try is then known from another purchase */
  buys?: readonly (string | number)[]
  /** What the user has written, where that is what is sold: it outlives an earlier order for another text */
  text?: string
  /** What else the user may choose or type for it, such as a learner or an address: a success is told for just that */
  details?: string
  /** After WeChat Pay or Alipay the app starts again at the assistant's tab */
  nohybsss?: boolean
  /** Draws no pay bar */
  zhifu?: boolean
  /** The routes that lead to this payment: once it is confirmed, no way back offers it again */
  closes?: readonly Route[]
  /** What of it stands in the cart, which it leaves once the money is confirmed */
  cart?: readonly CartLine[]
  /**
   * The event `handlePay`: the seller makes its order and hands it to `confirmPay`. The confirm control stays locked
   * until the answer: true when paid and about to leave, as `confirmPay` gives it; false to let the user try again.
   * What the coin balance has paid is handed to `tellCoins`, also once the page has gone.
   */
  onHandlePay?: (payType: PayType, tellCoins: TellCoins) => Promise<Outcome>
}

export interface PaymentOptions extends SellerOptions {
  /** Leaves out the coin balance */
  nohyb?: boolean
  novoucher?: boolean
  voucherText?: string
  /** Two wishes of sellers that every dialog fulfils: the list ends clear of the pay bar, the heading isn't indented */
  fixedPaying?: boolean
  nopadding?: boolean
  /** What is sold; decides which page follows */
  tiaoType?: string
}

export interface PaymentHghOptions extends SellerOptions {
  /** "dayi": after WeChat Pay or Alipay back to the page before the seller's */
  pageType?: string
  /** The seller's own style has its own note on refunds */
  styleType?: string
}

/** The `data` of a seller's order reply; what the chosen channel needs is filled. */
export interface PayOrderReply {
  orderNo: string
  appid?: string
  partnerid?: string
  prepayid?: string
  noncestr?: string
  timestamp?: string
  sign?: string
  /** Alipay's order, as signed text */
  orderInfo?: string
}

/** For an order that its seller has settled out of the coin balance. */
export type TellCoins = (order?: PayOrderReply) => Promise<void>

export function listChannels(variant: Variant, onIphone: boolean, options: PaymentOptions): PayType[] {
  if (onIphone && !options.isShop) return [10]
  return variant.channels.filter((payType) => payType !== 1 || !options.nohyb)
}

/** The amount on the confirm control. */
export function payNum(amount: string | number | undefined): string {
  const yuan = Number.parseFloat(String(amount))
  return yuan > 0 ? yuan.toFixed(2) : '0'
}

/** A failure written out; an `Error` would otherwise come out as `{}`. */
export function failureText(failure: unknown): string {
  return JSON.stringify(failure instanceof Error ? { ...failure, message: failure.message } : failure) ?? ''
}

export const isCancel = (failure: unknown): boolean => /取消支付|支付未完成/.test(failureText(failure))

/** What the user reads when WeChat Pay or Alipay took no money; nothing when the text is empty. */
export function failureNotice(variant: Variant, payType: PayType, failure: unknown): string {
  const cancelled = isCancel(failure)
  if (payType === 3) return cancelled ? '用户取消支付' : ''
  return variant.tellsAlipayFailure && !cancelled ? failureText(failure) : ''
}

type NextPage = { way: 'back' } | { way: 'open' | 'relaunch'; route: Route }

export function nextPage(usesAppStore: boolean, options: PaymentOptions & PaymentHghOptions): NextPage {
  if (!usesAppStore) {
    if (options.pageType === 'dayi') return { way: 'back' }
    if (options.nohybsss) return { way: 'relaunch', route: assistantTab }
  }
  return { way: 'open', route: purchasePages[options.tiaoType ?? ''] ?? orderList }
}
