/** Takes the money for an order, and reports it as paid only once the back end has confirmed it. */
import { onScopeDispose } from 'vue'
import { tellFailure } from '@/common/ajax'
import { refreshUser, userId } from '@/common/session'
import {
  earlierOrder,
  forgetOrder,
  isPaid,
  keepOrder,
  layAside,
  type Purchase,
  sendReceipt,
  troubleWith,
  type UnsettledOrder,
} from '@/common/unsettledOrders'
import { showModal } from '@/platform/modal'
import { onPage, usePage } from '@/platform/page'
import { closeBelow, goBack, openPage, relaunch, topPage } from '@/platform/pageStack'
import { type PaymentProviders, paymentProviders } from '@/platform/payments'
import { getStorage, removeStorage } from '@/platform/storage'
import { hideLoading, showLoading, toast } from '@/platform/toast'
import {
  failureNotice,
  failureText,
  isCancel,
  nextPage,
  type PaymentHghOptions,
  type PaymentOptions,
  type PayOrderReply,
} from './rules'
import type { PayType, Variant } from './variants'

const PAYING = '支付中，请稍候'
const CHECK_AGAIN_AFTER = 1000
/** Unconfirmed checks of one payment before the user is told */
const PATIENCE = 16
/** A provider's news reaches the back end within seconds */
const CHECKS_FOR_NEWS = 5

export const sleep = (milliseconds: number) => new Promise((resolve) => setTimeout(resolve, milliseconds))

/** For what goes on all the same when it fails. */
const logged = (error: unknown): undefined => console.error('payment', error) as undefined

const findProviders = async (): Promise<PaymentProviders> => (await paymentProviders().catch(logged)) ?? {}

/** Apple's store needs the product's own id there. */
export type ConfirmPay = (
  payType: PayType,
  order: PayOrderReply,
  product?: { realProductId?: string | number },
) => Promise<boolean>

export function usePayment(variant: Variant, options: PaymentOptions & PaymentHghOptions, usesAppStore: boolean) {
  const page = usePage()
  let gone = false
  let paying = false

  // the page goes before its components do, and the next one may have a loading notice of its own by then
  const leave = () => {
    if (paying && !gone) hideLoading()
    gone = true
  }
  onPage('unload', leave)
  onScopeDispose(leave)

  const notice = {
    show: (text: string, blocks: boolean) => gone || showLoading(text, { blocks }),
    hide: () => gone || hideLoading(),
  }

  async function whilePaying<Result>(work: () => Promise<Result>): Promise<Result> {
    paying = true
    notice.show(PAYING, variant.blocksScreen)
    return work().finally(() => {
      notice.hide()
      paying = false
    })
  }

  /** Kept from the start, so that a user who can't pay learns it before filling in anything. */
  const iapChannel = usesAppStore ? reloadChannal() : undefined

  async function reloadChannal() {
    const { appleiap } = await findProviders()
    if (!appleiap) showModal({ title: '暂不支持苹果 iap 支付', cancel: null })
    return appleiap
  }

  /** What is being bought, so that a second try is known as one. */
  const purchase = (): Purchase => ({
    route: page?.route ?? '',
    ids: (options.buys ?? []).map(String),
    text: options.text,
  })

  /** Asks the back end until it has heard of the payment. False only when the page has gone before. */
  async function validatePay(order: UnsettledOrder): Promise<boolean> {
    const confirmed = new AbortController()
    for (let failTimes = 0; !gone; failTimes++) {
      if (await isPaid(order)) {
        forgetOrder(order)
        confirmed.abort()
        return true
      }
      if (failTimes === PATIENCE && !gone) {
        hideLoading()
        showModal({ ...troubleWith(order.orderNo), signal: confirmed.signal })
      }
      await sleep(CHECK_AGAIN_AFTER)
    }
    return false
  }

  /** Gives a provider's news the time to arrive. Answers as `isPaid` does. */
  async function waitForNews(order: UnsettledOrder): Promise<boolean | undefined> {
    let paid: boolean | undefined
    for (let check = 0; check < CHECKS_FOR_NEWS && !paid && !gone; check++) {
      if (check) await sleep(CHECK_AGAIN_AFTER)
      paid = await isPaid(order)
    }
    return paid
  }

  /** After a failure that is no cancel: the money may be taken all the same, now or later. The next try asks again. */
  async function isPaidAfterAll(order: UnsettledOrder): Promise<boolean> {
    const paid = await waitForNews(order)
    if (paid) forgetOrder(order)
    else if (paid === undefined && !gone) showModal(troubleWith(order.orderNo))
    return paid === true
  }

  async function payByApp(payType: 3 | 5, reply: PayOrderReply): Promise<boolean> {
    const { wxpay, alipay } = await findProviders()
    const app = payType === 3 ? wxpay : alipay
    if (!app) return false
    const { appid, partnerid, prepayid, noncestr, timestamp, sign, orderInfo } = reply
    const wechatOrder = { appid, partnerid, prepayid, package: 'Sign=WXPay', noncestr, timestamp, sign }
    const order: UnsettledOrder = { orderNo: reply.orderNo, user: userId(), purchase: purchase() }
    keepOrder(order)
    try {
      await app.requestPayment(payType === 3 ? wechatOrder : orderInfo)
    } catch (failure) {
      if (isCancel(failure)) forgetOrder(order)
      else if (await isPaidAfterAll(order)) return true
      const text = failureNotice(variant, payType, failure)
      if (text) toast(text)
      return false
    }
    return validatePay(order)
  }

  async function requestIOSOrder(orderNo: string, productId: string): Promise<boolean> {
    const store = await iapChannel
    if (!store) return false
    try {
      await store.requestProduct([productId])
    } catch (failure) {
      toast(failureText(failure))
      return false
    }
    const purchased = {
      productid: productId,
      username: String(getStorage('user_id')),
      quantity: 1,
      manualFinishTransaction: true,
    }
    const order: UnsettledOrder = { orderNo, user: userId(), purchase: purchase() }
    keepOrder(order)
    const transaction = await store.requestPayment(purchased).catch(logged)
    if (!transaction) {
      forgetOrder(order)
      showModal({ title: '支付失败', cancel: null })
      return false
    }
    return validateIosPay({ ...order, receipt: { path: variant.receiptCheck, transaction } })
  }

  /** Goes on when the page has gone: the store has the money, and nobody but the phone tells the back end. */
  async function validateIosPay(order: UnsettledOrder): Promise<boolean> {
    keepOrder(order)
    await sleep(3000)
    notice.hide()
    // the receipt is sent whatever the answer; only the notice depends on it
    const sure = await showModal({ title: '提示', content: '请确认是否支付完成？' })
    if (sure) notice.show('正在核验支付结果...', false)
    const paid = await sendReceipt(order)
    if (!paid) showModal(troubleWith(order.orderNo))
    return paid === true
  }

  /**
   * Before another order for the same: an earlier one may have been paid without the phone's learning of it. True when
   * that was all, and the next page has had its turn; false when the user has to wait; undefined to go on.
   */
  async function settleEarlier(payType: PayType): Promise<boolean | undefined> {
    const order = earlierOrder(purchase())
    if (!order) return undefined
    const paid = await whilePaying(() => (order.receipt ? sendReceipt(order) : waitForNews(order)))
    if (paid) {
      // it may also be something new, typed in on this page
      const found = { title: '上一笔订单已支付成功', content: `交易号：${order.orderNo}` }
      const buysMore = !gone && (await showModal({ ...found, cancel: '不再支付', confirm: '再买一单' }))
      forgetOrder(order)
      if (buysMore) return undefined
      return order.purchase.text === options.text && succeed(payType, order.purchase)
    }
    if (gone) return false
    if (paid === undefined) return tellFailure(new Error(`unknown outcome: ${order.orderNo}`))
    const again = {
      content: '上一笔订单的支付结果尚未确认，再次支付可能重复扣款',
      cancel: '稍后再试',
      confirm: '重新支付',
    }
    if (!(await showModal({ ...troubleWith(order.orderNo), ...again }))) return false
    forgetOrder(order)
    return undefined
  }

  function openNextPage(payType: PayType): void {
    const next = nextPage(payType, options)
    if (next.way === 'back') goBack()
    else if (next.way === 'relaunch') relaunch(next.route)
    else openPage(next.route, {}, { closes: options.closes })
  }

  async function succeed(payType: PayType, paid = purchase()): Promise<true> {
    const top = topPage()
    const routes = options.closes ?? []
    // at once: the user may go back before the next page opens, or have gone already
    closeBelow(routes)
    options.onPaid?.(paid.ids)
    toast('支付成功', { icon: variant.successIcon })
    refreshUser().catch(logged)
    removeStorage('couponInfo')
    await sleep(variant.wait)
    // who has gone on to another page stays there; a page that leads to this payment is none
    const isBuying = !page || top === page || routes.includes(top?.route ?? '')
    if (isBuying && top === topPage()) openNextPage(payType)
    return true
  }

  /** Pays the seller's order. True once it is confirmed and the next page has had its turn. */
  const confirmPay: ConfirmPay = async (payType, order, product) => {
    if (gone || payType === 1) return false
    // sellers with a pay bar of their own come here first
    const settled = await settleEarlier(payType)
    if (settled !== undefined) return settled
    const pay = () =>
      payType === 10 ? requestIOSOrder(order.orderNo, String(product?.realProductId)) : payByApp(payType, order)
    const paid = await whilePaying(pay).finally(() => layAside(order.orderNo))
    return paid && succeed(payType)
  }

  return { confirmPay, settleEarlier }
}
