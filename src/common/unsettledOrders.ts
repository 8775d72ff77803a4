/**
 * Orders that the phone was paying, kept until the back end has told their outcome: a provider's answer can get lost
 * on the way, and the app may be killed while the provider's own view lies over it.
 */
import { showModal } from '@/platform/modal'
import { paymentProviders, type StoreTransaction } from '@/platform/payments'
import { getStorage, removeStorage, setStorage } from '@/platform/storage'
import { toast } from '@/platform/toast'
import { $http } from './ajax'
import { refreshUser, userId } from './session'

export interface Purchase {
  /** The page that sells it, without its query: that may be new with every try */
  route: string
  /** Ids of what is sold; none where one thing only is sold there */
  ids: string[]
  /** What the user wrote, where that is sold. Another text may be the same one, changed since */
  text?: string
}

export interface UnsettledOrder {
  orderNo: string
  user: number | ''
  /** Tells a second try from another purchase, whatever it costs by then */
  purchase: Purchase
  /** The App Store tells only the phone, and the phone tells the back end at this path */
  receipt?: { path: string; transaction: StoreTransaction }
}

const KEY = 'unsettledOrders'
const read = (): UnsettledOrder[] => getStorage(KEY) || []

export const troubleWith = (orderNo: string) => ({ title: `交易号：${orderNo},可能发生问题`, cancel: null })

/** A page is dealing with them right now. */
const inHand = new Set<string>()

export function keepOrder(order: UnsettledOrder): void {
  inHand.add(order.orderNo)
  setStorage(KEY, [...read().filter(({ orderNo }) => orderNo !== order.orderNo), order])
}

export function forgetOrder(order: UnsettledOrder): void {
  const others = read().filter(({ orderNo }) => orderNo !== order.orderNo)
  if (others.length) setStorage(KEY, others)
  else removeStorage(KEY)
}

/** The page has done what it could; what is unsettled yet is asked for later. */
export const layAside = (orderNo: string): boolean => inHand.delete(orderNo)

/** Whether paying for both may pay for something twice. */
export const overlap = (one: Purchase, other: Purchase): boolean =>
  one.route === other.route && (!one.ids.length || one.ids.some((id) => other.ids.includes(id)))

export const earlierOrder = (purchase: Purchase): UnsettledOrder | undefined =>
  read().findLast((order) => order.user === userId() && overlap(purchase, order.purchase))

/** Asks the back end: true when it has been paid, false when not or not yet, undefined where no answer came. */
export async function isPaid({ orderNo, receipt }: UnsettledOrder): Promise<boolean | undefined> {
  const reply = await (receipt
    ? $http.post(
        receipt.path,
        { orderNum: orderNo, receiptData: receipt.transaction.transactionReceipt },
        { quiet: true },
      )
    : $http.post(`/pay/result/validatepay/${orderNo}`, {}, { quiet: true })
  ).catch(() => undefined)
  // a success by any other name is none where money is at stake
  return !reply?.code || String(reply.code) === '401' ? undefined : reply.code === 200
}

/** Hands Apple's receipt to the back end, which then has it, whatever it makes of it. Answers as `isPaid` does. */
export async function sendReceipt(order: UnsettledOrder): Promise<boolean | undefined> {
  const paid = await isPaid(order)
  if (paid !== undefined) forgetOrder(order)
  if (paid && order.receipt) {
    const { appleiap } = await paymentProviders()
    await appleiap?.finishTransaction(order.receipt.transaction).catch((error) => console.error('payment', error))
  }
  return paid
}

/** Sends the receipts that an earlier run of the app, or one without a network, still owes the back end. */
export async function sendKeptReceipts(): Promise<void> {
  for (const order of read()) {
    if (!order.receipt || order.user !== userId() || inHand.has(order.orderNo)) continue
    inHand.add(order.orderNo)
    const paid = await sendReceipt(order).finally(() => layAside(order.orderNo))
    if (paid) {
      toast('支付成功', { icon: 'success' })
      refreshUser().catch((error) => console.log('user not refreshed', error))
    } else if (paid === false) showModal({ ...troubleWith(order.orderNo), outlives: true })
  }
}
