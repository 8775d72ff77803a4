/**
 * Orders that the phone was paying, kept until the back end has told their outcome: a provider's answer can get lost
 * on the way, the user leaves the page, and the app may be killed while the provider's own view lies over it.
 */
import { onScopeDispose } from 'vue'
import { emit, on, untilShown } from '@/platform/app'
import { started } from '@/platform/device'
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
  /** What of it stands in the cart */
  cart?: readonly CartLine[]
}
export interface CartLine {
  id: number
  number: number
}

export interface UnsettledOrder {
  orderNo: string
  user: number | ''
  /** When it was made */
  since: number
  /** Tells a second try from another purchase, whatever it costs by then */
  purchase: Purchase
  /** The App Store tells only the phone, and the phone tells the back end at this path */
  receipt?: { path: string; transaction: StoreTransaction }
  /** It is paid, but the user wasn't there any more: a second try is told so */
  paid?: true
}

const KEY = 'unsettledOrders'
/** Milliseconds. Each pause is half as long as the order is old: a payment is confirmed at once, or much later */
const SHORTEST = 3000
const LONGEST = 10 * 60_000
/** By then no provider takes money for it any more: an order that isn't paid won't be */
const DAY = 24 * 3600_000

const read = (): UnsettledOrder[] => getStorage(KEY) || []
/** Also where the phone's clock was set back; an order of an earlier version is old. */
const ageOf = ({ since = 0 }: UnsettledOrder) => Math.abs(Date.now() - since)

export const troubleWith = (orderNo: string) => ({ title: `交易号：${orderNo},可能发生问题`, cancel: null })

/** Pages deal with these right now, each with its own record of the order: who takes it up last has it. */
const inHand = new Map<string, UnsettledOrder>()
/** What a page that was left has still to do once its order is paid */
const followUps = new Map<string, () => unknown>()

const store = (order: UnsettledOrder) =>
  setStorage(KEY, [...read().filter(({ orderNo }) => orderNo !== order.orderNo), order])

export function keepOrder(order: UnsettledOrder): void {
  if (!inHand.has(order.orderNo)) inHand.set(order.orderNo, order)
  store(order)
}

export function forgetOrder(order: UnsettledOrder): void {
  inHand.delete(order.orderNo)
  const others = read().filter(({ orderNo }) => orderNo !== order.orderNo)
  if (others.length) setStorage(KEY, others)
  else removeStorage(KEY)
}

/** The page has done what it could. What is unsettled yet is asked for from now on; `followUp` is done once it is paid. */
export function layAside(order: UnsettledOrder, followUp: () => unknown): void {
  const { orderNo } = order
  const holder = inHand.get(orderNo)
  // a page that was left before may get its last answer later
  if (holder && holder !== order) return
  inHand.delete(orderNo)
  followUps.set(orderNo, followUp)
  askLater()
}

/** Whether paying for both may pay for something twice. */
export const overlap = (one: Purchase, other: Purchase): boolean =>
  one.route === other.route && (!one.ids.length || one.ids.some((id) => other.ids.includes(id)))

/** It is the page's own to deal with, until it is laid aside. */
export function takeEarlierOrder(purchase: Purchase): UnsettledOrder | undefined {
  const earlier = read().findLast((order) => order.user === userId() && overlap(purchase, order.purchase))
  if (earlier) inHand.set(earlier.orderNo, earlier)
  return earlier
}

/** An answer that is late is asked for again. */
const quietly = { quiet: true, patience: 10_000 }

/** Asks the back end: true when it has been paid, false when not or not yet, undefined where no answer came. */
export async function isPaid({ orderNo, receipt }: UnsettledOrder): Promise<boolean | undefined> {
  const reply = await (receipt
    ? $http.post(receipt.path, { orderNum: orderNo, receiptData: receipt.transaction.transactionReceipt }, quietly)
    : $http.post(`/pay/result/validatepay/${orderNo}`, {}, quietly)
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

let withdrawOffers: (paid: Purchase) => Promise<unknown> = async () => {}

/** Called with what has been paid for, in whichever run of the app: nothing offers it any more. */
export function onPaid(withdraw: typeof withdrawOffers): void {
  withdrawOffers = withdraw
}

/** For what shows orders, credits or goods: it is read again once a payment is confirmed, wherever that was made. */
export function onPurchase(readAgain: () => unknown): void {
  onScopeDispose(on('purchase', readAgain))
}

export async function announcePaid(paid: Purchase): Promise<void> {
  refreshUser().catch((error) => console.log('user not refreshed', error))
  await withdrawOffers(paid).catch((error) => console.error('offers', error))
  emit('purchase')
}

const waiting = () => read().filter((order) => !order.paid && order.user === userId() && !inHand.has(order.orderNo))

async function settle(order: UnsettledOrder): Promise<void> {
  const { orderNo, receipt, purchase } = order
  const paid = await (receipt ? sendReceipt(order) : isPaid(order))
  await untilShown()
  // meanwhile a page may have taken it up
  if (order.user !== userId() || (!receipt && !waiting().some((other) => other.orderNo === orderNo))) return
  if (paid) {
    store({ ...order, receipt: undefined, paid })
    const followUp = followUps.get(orderNo)
    if (followUp) return void followUp()
    toast('支付成功', { icon: 'success' })
    await announcePaid(purchase)
  } else if (paid === false && receipt) showModal({ ...troubleWith(orderNo), outlives: true })
  else if (paid === false && ageOf(order) > DAY) forgetOrder(order)
}

async function settleAll(): Promise<void> {
  // the home tab comes first, and nobody hears a success in the background
  await started
  await untilShown()
  for (const order of read()) if (order.paid && ageOf(order) > DAY) forgetOrder(order)
  await Promise.all(waiting().map(settle))
}

let settling: Promise<void> | undefined
let next: ReturnType<typeof setTimeout> | undefined

/** Asks for the outcome of all orders that no page deals with: now, and ever more rarely until each has one. */
export function settleOrders(): Promise<void> {
  settling ??= settleAll().finally(() => {
    settling = undefined
    askLater()
  })
  return settling
}

function askLater(): void {
  clearTimeout(next)
  const youngest = Math.min(...waiting().map(ageOf))
  if (youngest < Number.POSITIVE_INFINITY)
    next = setTimeout(settleOrders, Math.min(Math.max(youngest / 2, SHORTEST), LONGEST))
}
