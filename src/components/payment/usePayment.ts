/** Takes the money for an order, and reports it as paid only once the back end has confirmed it. */
import { onScopeDispose } from 'vue'
import { tellFailure } from '@/common/ajax'
import { userId } from '@/common/session'
import {
  announcePaid,
  forgetOrder,
  isPaid,
  keepOrder,
  layAside,
  type Purchase,
  sendReceipt,
  takeEarlierOrder,
  troubleWith,
  type UnsettledOrder,
} from '@/common/unsettledOrders'
import { showModal } from '@/platform/modal'
import { onPage, usePage } from '@/platform/page'
import { closeBelow, goBack, openPage, type Page, relaunch, topPage } from '@/platform/pageStack'
import { type PaymentProviders, paymentProviders } from '@/platform/payments'
import { getStorage, removeStorage } from '@/platform/storage'
import { toast, whileLoading } from '@/platform/toast'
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

const CHECK_AGAIN_AFTER = 1000
/** Unconfirmed checks of one payment before the user is told */
const PATIENCE = 17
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
  /** On to the next page, in a moment */
  let leads = false
  const leave = () => {
    gone = true
  }
  // the page goes before its components do
  onPage('unload', leave)
  onScopeDispose(leave)

  const whilePaying = <Result>(work: () => Promise<Result>) =>
    whileLoading('支付中，请稍后', work, { blocks: variant.blocksScreen })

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
    cart: options.cart,
  })

  /** Gives a provider's news the time to arrive, as long as the page is there. Answers as `isPaid` does. */
  async function waitForNews(order: UnsettledOrder, checks = CHECKS_FOR_NEWS): Promise<boolean | undefined> {
    let paid: boolean | undefined
    for (let check = 0; check < checks && !paid && !gone; check++) {
      if (check) await sleep(CHECK_AGAIN_AFTER)
      if (!gone) paid = await isPaid(order)
    }
    return paid
  }

  /** The provider has the money, and the back end hasn't heard of it. The user is told, and needn't wait for it. */
  async function validatePay(order: UnsettledOrder): Promise<boolean> {
    const confirmed = new AbortController()
    showModal({ ...troubleWith(order.orderNo), signal: confirmed.signal })
    await sleep(CHECK_AGAIN_AFTER)
    const paid = await waitForNews(order, Number.POSITIVE_INFINITY)
    confirmed.abort()
    return paid === true
  }

  async function payByApp(payType: 3 | 5, order: UnsettledOrder, reply: PayOrderReply): Promise<boolean> {
    const { wxpay, alipay } = await findProviders()
    const app = payType === 3 ? wxpay : alipay
    if (!app) return false
    const { appid, partnerid, prepayid, noncestr, timestamp, sign, orderInfo } = reply
    const wechatOrder = { appid, partnerid, prepayid, package: 'Sign=WXPay', noncestr, timestamp, sign }
    keepOrder(order)
    const { failure, paid } = await whilePaying(async () => {
      const failure = await app.requestPayment(payType === 3 ? wechatOrder : orderInfo).then(
        () => undefined,
        (error) => error ?? 'failed',
      )
      if (failure && isCancel(failure)) return { failure, paid: false }
      // after any other failure the money may be taken all the same
      return { failure, paid: await waitForNews(order, failure ? CHECKS_FOR_NEWS : PATIENCE) }
    })
    if (paid) return true
    if (failure && isCancel(failure)) forgetOrder(order)
    if (gone) return false
    if (!failure) return validatePay(order)
    if (paid === undefined) showModal(troubleWith(order.orderNo))
    const text = failureNotice(variant, payType, failure)
    if (text) toast(text)
    return false
  }

  async function requestIOSOrder(order: UnsettledOrder, productId: string): Promise<boolean> {
    const store = await iapChannel
    if (!store) return false
    const transaction = await whilePaying(async () => {
      try {
        await store.requestProduct([productId])
      } catch (failure) {
        if (!gone) toast(failureText(failure))
        return undefined
      }
      const purchased = {
        productid: productId,
        username: String(getStorage('user_id')),
        quantity: 1,
        manualFinishTransaction: true,
      }
      keepOrder(order)
      const bought = await store.requestPayment(purchased).catch(logged)
      if (bought) {
        keepOrder({ ...order, receipt: { path: variant.receiptCheck, transaction: bought } })
        await sleep(3000)
      } else {
        forgetOrder(order)
        if (!gone) showModal({ title: '支付失败', cancel: null })
      }
      return bought
    })
    return transaction ? validateIosPay({ ...order, receipt: { path: variant.receiptCheck, transaction } }) : false
  }

  /** Goes on when the page has gone: the store has the money, and nobody but the phone tells the back end. */
  async function validateIosPay(order: UnsettledOrder): Promise<boolean> {
    // the receipt is sent whatever the answer; only the notice depends on it
    const sure = await showModal({ title: '提示', content: '请确认是否支付完成？' })
    const send = () => sendReceipt(order)
    const paid = await (sure ? whileLoading('正在核验支付结果...', send, { blocks: false }) : send())
    if (!paid) showModal(troubleWith(order.orderNo))
    return paid === true
  }

  /**
   * Before another order for the same: an earlier one may have been paid without the phone's learning of it. True when
   * that was all, and the next page has had its turn; false when the user has to wait; undefined to go on.
   */
  async function settleEarlier(payType: PayType): Promise<boolean | undefined> {
    // the success was found in the background, and stands on the screen
    if (leads) return false
    // several may hold some of the same goods
    for (let order = takeEarlierOrder(purchase()); order; order = takeEarlierOrder(purchase())) {
      const earlier = order
      const settled = await settle(payType, earlier).finally(() => leaveToBackground(payType, earlier))
      if (settled !== undefined) return settled
    }
    return undefined
  }

  async function settle(payType: PayType, order: UnsettledOrder): Promise<boolean | undefined> {
    const paid = order.paid || (await whilePaying(() => (order.receipt ? sendReceipt(order) : waitForNews(order))))
    if (paid) {
      // it may also be something new, typed in on this page
      const found = { title: '上一笔订单已支付成功', content: `交易号：${order.orderNo}` }
      const buysMore = !gone && (await showModal({ ...found, cancel: '不再支付', confirm: '再买一单' }))
      forgetOrder(order)
      if (!order.paid) announcePaid(order.purchase)
      if (buysMore) return undefined
      return order.purchase.text === options.text && leadOn(payType)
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
    // the list of orders has read them again
    else if (next.route !== topPage()?.route) openPage(next.route, {}, { closes: options.closes })
  }

  /** Tells the success, and leaves no way to what was bought. */
  async function leadOn(payType: PayType, closes = options.closes ?? []): Promise<true> {
    const top = topPage()
    // opened later, a page may be there for something else
    const ledHere = ({ route, id }: Page) => closes.includes(route) && (!page || id <= page.id)
    // at once: the user may go back before the next page opens, or have gone already
    closeBelow(ledHere)
    toast('支付成功', { icon: variant.successIcon })
    removeStorage('couponInfo')
    leads = true
    await sleep(variant.wait)
    leads = false
    // who has gone on to another page stays there; a page that leads to this payment is none
    const isBuying = !page || top === page || (top && ledHere(top))
    if (isBuying && top === topPage()) openNextPage(payType)
    return true
  }

  function leaveToBackground(payType: PayType, order: UnsettledOrder): void {
    layAside(order, () => {
      // seen by who waits here, and led on
      if (page === topPage()) forgetOrder(order)
      announcePaid(order.purchase)
      // what the user has written since stays
      leadOn(payType, order.purchase.text ? [] : options.closes)
    })
  }

  /** Pays the seller's order. True once it is confirmed and the next page has had its turn. */
  const confirmPay: ConfirmPay = async (payType, reply, product) => {
    // nobody pays for what they have turned away from
    if (gone || (page && page !== topPage()) || payType === 1) return false
    // sellers with a pay bar of their own come here first
    const settled = await settleEarlier(payType)
    if (settled !== undefined) return settled
    const order = { orderNo: reply.orderNo, user: userId(), since: Date.now(), purchase: purchase() }
    const paid = await (payType === 10
      ? requestIOSOrder(order, String(product?.realProductId))
      : payByApp(payType, order, reply))
    if (paid) {
      forgetOrder(order)
      announcePaid(order.purchase)
      return leadOn(payType)
    }
    leaveToBackground(payType, order)
    return false
  }

  return { confirmPay, settleEarlier }
}
