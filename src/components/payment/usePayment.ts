/** Takes the money for an order, and reports it as paid only once the back end has confirmed it. */
import { onScopeDispose } from 'vue'
import { $http } from '@/common/ajax'
import { refreshUser } from '@/common/session'
import { showModal } from '@/platform/modal'
import { onPage, usePage } from '@/platform/page'
import { goBack, openPage, relaunch, topPage } from '@/platform/pageStack'
import { type PaymentProviders, paymentProviders } from '@/platform/payments'
import { getStorage, removeStorage } from '@/platform/storage'
import { hideLoading, showLoading, toast } from '@/platform/toast'
import {
  failureNotice,
  failureText,
  nextPage,
  type PaymentHghOptions,
  type PaymentOptions,
  type PayOrderReply,
} from './rules'
import type { PayType, Variant } from './variants'

const PAYING = '支付中，请稍后'
const CHECK_AGAIN_AFTER = 1000
/** Unconfirmed checks of one payment before the user is told */
const PATIENCE = 16

export const sleep = (milliseconds: number) => new Promise((resolve) => setTimeout(resolve, milliseconds))

/** For what goes on all the same when it fails. */
const logged = (error: unknown): undefined => console.error('payment', error) as undefined

const findProviders = async (): Promise<PaymentProviders> => (await paymentProviders().catch(logged)) ?? {}

const troubleWith = (orderNo: string) => ({ title: `交易号：${orderNo},可能发生问题`, cancel: null })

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

  /** Kept from the start, so that a user who can't pay learns it before filling in anything. */
  const iapChannel = usesAppStore ? reloadChannal() : undefined

  async function reloadChannal() {
    const { appleiap } = await findProviders()
    if (!appleiap) showModal({ title: '暂不支持苹果 iap 支付', cancel: null })
    return appleiap
  }

  /** Asks the back end until it has heard of the payment. False only when the page has gone. */
  async function validatePay(orderNo: string): Promise<boolean> {
    const confirmed = new AbortController()
    for (let failTimes = 0; !gone; failTimes++) {
      const path = `/pay/result/validatepay/${orderNo}`
      const reply = await $http.post(path, {}, { quiet: true }).catch(() => undefined)
      if (reply?.code === 200) {
        confirmed.abort()
        return !gone
      }
      if (failTimes === PATIENCE && !gone) {
        hideLoading()
        showModal({ ...troubleWith(orderNo), signal: confirmed.signal })
      }
      await sleep(CHECK_AGAIN_AFTER)
    }
    return false
  }

  async function payByApp(payType: 3 | 5, order: PayOrderReply): Promise<boolean> {
    const { wxpay, alipay } = await findProviders()
    const app = payType === 3 ? wxpay : alipay
    if (!app) return false
    const { appid, partnerid, prepayid, noncestr, timestamp, sign, orderInfo } = order
    const wechatOrder = { appid, partnerid, prepayid, package: 'Sign=WXPay', noncestr, timestamp, sign }
    try {
      await app.requestPayment(payType === 3 ? wechatOrder : orderInfo)
    } catch (failure) {
      const text = failureNotice(variant, payType, failure)
      if (text) toast(text)
      return false
    }
    return validatePay(order.orderNo)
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
    const purchase = {
      productid: productId,
      username: String(getStorage('user_id')),
      quantity: 1,
      manualFinishTransaction: true,
    }
    const transaction = await store.requestPayment(purchase).catch(logged)
    if (!transaction) {
      showModal({ title: '支付失败', cancel: null })
      return false
    }
    const valid = await validateIosPay(orderNo, transaction.transactionReceipt)
    if (valid) await store.finishTransaction(transaction).catch(logged)
    return valid
  }

  /** Goes on when the page has gone: the store has the money, and nobody but the phone tells the back end. */
  async function validateIosPay(orderNum: string, receiptData: string): Promise<boolean> {
    await sleep(3000)
    notice.hide()
    // the receipt is sent whatever the answer; only the notice depends on it
    const sure = await showModal({ title: '提示', content: '请确认是否支付完成？' })
    if (sure) notice.show('正在核验支付结果...', false)
    const receipt = { orderNum, receiptData }
    const reply = await $http.post(variant.receiptCheck, receipt, { noToast: true }).catch(logged)
    if (reply?.code === 200) return true
    showModal(troubleWith(orderNum))
    return false
  }

  function openNextPage(payType: PayType): void {
    // the user may have gone on to another page by now, and stays there
    if (gone || (page && page !== topPage())) return
    const next = nextPage(payType, options)
    if (next.way === 'back') goBack()
    else if (next.way === 'relaunch') relaunch(next.route)
    else openPage(next.route)
  }

  /** Pays the seller's order. True once it is confirmed and the next page has had its turn. */
  const confirmPay: ConfirmPay = async (payType, order, product) => {
    if (gone || payType === 1) return false
    paying = true
    notice.show(PAYING, variant.blocksScreen)
    let paid = false
    try {
      paid = await (payType === 10
        ? requestIOSOrder(order.orderNo, String(product?.realProductId))
        : payByApp(payType, order))
    } finally {
      notice.hide()
      paying = false
    }
    if (!paid) return false
    toast('支付成功', { icon: variant.successIcon })
    refreshUser().catch(logged)
    removeStorage('couponInfo')
    await sleep(variant.wait)
    openNextPage(payType)
    return true
  }

  return { confirmPay }
}
