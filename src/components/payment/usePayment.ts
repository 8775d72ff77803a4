/** Takes the money for an order, and reports it as paid only once the back end has confirmed it. */
import { onScopeDispose } from 'vue'
import { userId } from '@/common/session'
import {
  earlierOrders,
  forgetOrder,
  hold,
  isPaid,
  isSame,
  keepOrder,
  notePaid,
  type Purchase,
  sellers,
  successOf,
  tellPaid,
  tellSuccess,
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
/** How long anybody waits for one answer before the screen is theirs again: 17 quick checks */
const PATIENCE = 16_000
/** A provider's news reaches the back end within seconds */
const CHECKS_FOR_NEWS = 5

export const sleep = (milliseconds: number) => new Promise((resolve) => setTimeout(resolve, milliseconds))

/** Nothing where it takes longer than anybody waits. */
const inTime = <Result>(work: Promise<Result>) => Promise.race([work, sleep(PATIENCE).then(() => undefined)])

/** For what goes on all the same when it fails. */
const logged = (error: unknown): undefined => console.error('payment', error) as undefined

const findProviders = async (): Promise<PaymentProviders> => (await paymentProviders().catch(logged)) ?? {}

/** Apple's store needs the product's own id there. */
export type ConfirmPay = (
  payType: PayType,
  order: PayOrderReply,
  product?: { realProductId?: string | number },
) => Promise<boolean>

/**
 * An order is forgotten only when its outcome is known: paid and told, cancelled in the provider's own view, or unpaid
 * after a day. Until then it is asked about, here or in the background, and every other try for the same begins with it.
 */
export function usePayment(variant: Variant, options: PaymentOptions & PaymentHghOptions, usesAppStore: boolean) {
  const page = usePage()
  let gone = false
  /** On to the next page, in a moment */
  let leads = false
  /** What the user decides about earlier orders holds for one try */
  let decided = false
  const leave = () => {
    gone = true
    sellers.delete(page)
  }
  sellers.add(page)
  // the page goes before its components do
  onPage('unload', leave)
  onScopeDispose(leave)
  /** The page is on the screen, with no success to be read on it */
  const isHere = () => !gone && !leads && (!page || page === topPage())

  /** Covers the screen, though not for longer than anybody waits: the work goes on behind. */
  async function whilePaying<Result>(work: Promise<Result>): Promise<Result> {
    const blocks = variant.blocksScreen && 'throughout'
    if (isHere()) await whileLoading('支付中，请稍后', () => inTime(work), { blocks })
    return work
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
    buyer: options.buyer,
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

  async function payByApp(payType: 3 | 5, order: UnsettledOrder, reply: PayOrderReply): Promise<boolean> {
    const { wxpay, alipay } = await findProviders()
    const app = payType === 3 ? wxpay : alipay
    if (!app) return false
    const { appid, partnerid, prepayid, noncestr, timestamp, sign, orderInfo } = reply
    const wechatOrder = { appid, partnerid, prepayid, package: 'Sign=WXPay', noncestr, timestamp, sign }
    keepOrder(order, () => succeed(payType, order))
    const taken = app.requestPayment(payType === 3 ? wechatOrder : orderInfo)
    const failure = await whilePaying(taken).catch((error) => error ?? 'failed')
    if (isCancel(failure)) forgetOrder(order)
    else if (await hold([order], () => validatePay(order, failure))) return true
    const text = failureNotice(variant, payType, failure)
    if (text && isHere()) toast(text)
    return false
  }

  /** Where the back end hasn't heard of the money in time, the user is told, and needn't wait for it. */
  async function validatePay(order: UnsettledOrder, failure: unknown): Promise<boolean> {
    // after a failure the money may be taken all the same
    const news = waitForNews(order, failure ? CHECKS_FOR_NEWS : Number.POSITIVE_INFINITY)
    const paid = await whilePaying(inTime(news))
    if (paid || gone || (failure && paid === false)) return paid === true
    const confirmed = new AbortController()
    showModal({ ...troubleWith(order.orderNo), signal: confirmed.signal })
    if (failure || !(await news)) return false
    confirmed.abort()
    return true
  }

  async function requestIOSOrder(order: UnsettledOrder, productId: string): Promise<boolean> {
    const store = await iapChannel
    if (!store) return false
    const purchased = {
      productid: productId,
      username: String(getStorage('user_id')),
      quantity: 1,
      manualFinishTransaction: true,
    }
    const buy = async () => {
      await store.requestProduct([productId])
      keepOrder(order, () => succeed(10, order))
      const bought = await store.requestPayment(purchased).catch(logged)
      if (bought) return bought
      forgetOrder(order)
      if (!gone) showModal({ title: '支付失败', cancel: null })
      return undefined
    }
    const transaction = await whilePaying(buy()).catch((failure) => {
      if (!gone) toast(failureText(failure))
    })
    if (!transaction) return false
    const bought = { ...order, receipt: { path: variant.receiptCheck, transaction } }
    return hold([bought], () => validateIosPay(bought))
  }

  /** Goes on when the page has gone: the store has the money, and nobody but the phone tells the back end. */
  async function validateIosPay(order: UnsettledOrder): Promise<boolean> {
    keepOrder(order, () => succeed(10, order))
    await whilePaying(sleep(3000))
    // the receipt is sent whatever the answer; only the notice depends on it
    const sure = await showModal({ title: '提示', content: '请确认是否支付完成？' })
    const send = () => isPaid(order)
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
    const earlier = earlierOrders(purchase())
    for (const order of earlier) keepOrder(order, () => succeed(payType, order))
    const settled = earlier.length ? await hold(earlier, () => decide(payType, earlier)) : undefined
    decided = settled === undefined
    return settled
  }

  async function decide(payType: PayType, earlier: UnsettledOrder[]): Promise<boolean | undefined> {
    const answers = await whilePaying(Promise.all(earlier.map((order) => order.paid || inTime(waitForNews(order)))))
    if (gone) return false
    const paid = earlier.filter((_, at) => answers[at])
    if (paid.length) {
      // it may also be something new, typed in on this page
      const buysMore = await showModal({ ...successOf(paid), cancel: '不再支付', confirm: '再买一单' })
      if (gone) return false
      for (const order of paid) {
        notePaid(order)
        forgetOrder(order)
      }
      // what else stands on this page isn't bought yet
      if (!buysMore) return paid.some((order) => isSame(order.purchase, purchase())) && leadOn(payType)
    }
    const open = earlierOrders(purchase()).at(-1)
    if (!open) return undefined
    const content = '上一笔订单的支付结果尚未确认，再次支付可能重复扣款'
    const again = { ...troubleWith(open.orderNo), content, cancel: '稍后再试', confirm: '重新支付' }
    return (await showModal(again)) ? undefined : false
  }

  function openNextPage(payType: PayType): void {
    const next = nextPage(payType, options)
    if (next.way === 'back') goBack()
    else if (next.way === 'relaunch') relaunch(next.route)
    // the list of orders has read them again
    else if (next.route !== topPage()?.route) openPage(next.route, {}, { closes: options.closes })
  }

  /** Leaves no way to what was bought. `read`: the milliseconds for which a success stands there. */
  async function leadOn(payType: PayType, read = 0, closes = options.closes ?? []): Promise<true> {
    const top = topPage()
    // opened later, a page may be there for something else
    const ledHere = ({ route, id }: Page) => closes.includes(route) && (!page || id <= page.id)
    // at once: the user may go back before the next page opens, or have gone already
    closeBelow(ledHere)
    removeStorage('couponInfo')
    leads = true
    await sleep(read)
    leads = false
    // who has gone on to another page stays there; a page that leads to this payment is none, unless more is typed in there
    const isBuying =
      !page || top === page || (top && ledHere(top) && !document.activeElement?.matches('input, textarea'))
    if (isBuying && top === topPage()) openNextPage(payType)
    return true
  }

  /** It is paid, whoever has found that out. */
  async function succeed(payType: PayType, order: UnsettledOrder): Promise<void> {
    // seen by who waits here
    if (page === topPage()) forgetOrder(order)
    // the page may sell something else by now
    const isSold = isSame(order.purchase, purchase())
    tellSuccess(order, variant.successIcon, isSold ? page : undefined)
    // what the user has written since stays
    if (isSold) await leadOn(payType, variant.wait, gone && order.purchase.text ? [] : options.closes)
  }

  /** Pays the seller's order. True once it is confirmed and the next page has had its turn. */
  const confirmPay: ConfirmPay = async (payType, reply, product) => {
    // nobody pays for what they have turned away from, or what has turned out to be paid
    if (!isHere() || payType === 1) return false
    // sellers with a pay bar of their own come here first
    const settled = decided ? undefined : await settleEarlier(payType)
    decided = false
    if (settled !== undefined) return settled
    const order = { orderNo: reply.orderNo, user: userId(), since: Date.now(), purchase: purchase() }
    const paid = await (payType === 10
      ? requestIOSOrder(order, String(product?.realProductId))
      : payByApp(payType, order, reply))
    if (paid) await tellPaid(order)
    return paid
  }

  return { confirmPay, settleEarlier }
}
