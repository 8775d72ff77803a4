/** Orders and their payment. Features that sell something make their orders here. */
import { createHash, randomUUID } from 'node:crypto'
import { isDeepStrictEqual } from 'node:util'
import type { Account } from './accounts.ts'
import { ordersOf } from './purchases.ts'
import { type Call, type Routes, refused, signedIn } from './server.ts'
import { stored } from './stored.ts'
import { spend } from './wallet.ts'

const COINS = 1
const WECHAT = 3
const ALIPAY = 5
const APPLE = 10
/** Providers tell the back end of a payment a little later than the phone */
const NEWS_TAKES = 1500

export interface Sale {
  /** The kind of product under which the buyer's list of orders has it; none: it isn't listed there */
  kind?: number
  /** What the payer reads in the provider's view */
  title: string
  /** Yuan, as the back end's own records have it; never as the app sent it */
  price: number
  /** Fen, as the app sent it: what the user was shown */
  totalFee: unknown
  payChannel: unknown
  /** The App Store's id of the product, for a purchase there */
  productId?: string
  /** Hands over what was bought, once */
  onPaid?: (orderNo: string) => void
}

/**
 * Takes an order for what is sold under its `commodityBusinessId`; nothing where somebody else sells that.
 * `order` is as the app sent it.
 */
// biome-ignore lint/suspicious/noExplicitAny: each seller checks what it uses
export type Seller = (account: Account, order: any) => Sale | ReturnType<typeof refused> | undefined

interface Order extends Sale {
  orderNo: string
  owner: Account
  /** What the payment service must be given, to the letter */
  orderInfo: unknown
  paid: boolean
}

const orders = stored('orders', () => new Map<string, Order>())
/** The App Store's receipts, with the order that each has paid */
const receipts = stored('receipts', () => new Map<string, { productId: string; order?: Order }>())

/** The reply to a seller's order request: its `data` is what the payment dialog takes. */
export function newOrder(owner: Account, sale: Sale) {
  const fen = Math.round(sale.price * 100)
  if (!(fen > 0) || Math.round(Number(sale.totalFee)) !== fen) return refused('订单金额有误，请刷新后重试')
  const payChannel = Number(sale.payChannel)
  if (![COINS, WECHAT, ALIPAY, APPLE].includes(payChannel)) return refused('不支持的支付方式')

  const orderNo = `${Date.now()}${String(orders.size).padStart(4, '0')}`
  const sign = createHash('sha256').update(randomUUID()).digest('hex')
  const wechat = {
    appid: 'wx0000000000000000',
    partnerid: '1900000000',
    prepayid: `wx${orderNo}`,
    noncestr: randomUUID(),
    timestamp: String(Math.floor(Date.now() / 1000)),
    sign,
  }
  const alipay = `out_trade_no=${orderNo}&total_amount=${sale.price.toFixed(2)}&sign=${sign}`
  const byWechat = payChannel === WECHAT
  const orderInfo = byWechat ? { ...wechat, package: 'Sign=WXPay' } : payChannel === ALIPAY ? alipay : undefined
  const order = { ...sale, orderNo, owner, orderInfo, paid: false }
  if (payChannel === COINS) {
    if (!spend(owner, `购买：${sale.title}`, fen)) return refused('航运币余额不足')
    settle(order)
  }
  orders.set(orderNo, order)
  return { code: 200, msg: '下单成功', data: { orderNo, ...(byWechat ? wechat : { orderInfo }) } }
}

const followers: ((buyer: Account, price: number) => void)[] = []
/** Called for everything that a user has paid for; in yuan. */
export const whenPaid = (follow: (buyer: Account, price: number) => void) => followers.push(follow)

function settle(order: Order): void {
  if (order.paid) return
  order.paid = true
  const { kind, title, price, orderNo } = order
  if (kind !== undefined)
    ordersOf(order.owner).unshift({
      kind,
      name: title,
      createTime: new Date().toLocaleString('sv-SE'),
      orderStatus: 1,
      orderNum: orderNo,
      expressNo: '',
      totalFee: Math.round(price * 100),
    })
  order.onPaid?.(order.orderNo)
  for (const follow of followers) follow(order.owner, order.price)
}

const ownOrder = (account: Account, orderNo: unknown) => {
  const order = orders.get(String(orderNo))
  return order?.owner === account ? order : undefined
}

/** A payment service takes only what the back end has signed, whole and unchanged, and takes money for it once. */
const billed = ({ body }: Call) =>
  [...orders.values()].find(
    (order) => !order.paid && order.orderInfo && isDeepStrictEqual(order.orderInfo, body.orderInfo),
  )

const applePay = signedIn(({ account, body }) => {
  const order = ownOrder(account, body.orderNum)
  if (!order) return refused('订单不存在')
  const receipt = receipts.get(body.receiptData)
  const fits = receipt && receipt.productId === order.productId && (receipt.order ?? order) === order
  if (!fits) return refused('支付凭证无效')
  receipt.order = order
  settle(order)
  return { code: 200, msg: '支付成功' }
})

export const pay = (sellers: Seller[]): Routes => ({
  'POST /services/api/kvopay/create_four_small_certs_order/': signedIn(({ account, body }) => {
    for (const sell of sellers) {
      const sale = sell(account, body)
      if (sale) return 'msg' in sale ? sale : newOrder(account, sale)
    }
    return refused('商品不存在或已下架')
  }),

  'POST /revarad-api/pay/result/validatepay/:orderNo': signedIn(({ account, params }) => {
    const order = ownOrder(account, params.orderNo)
    if (!order) return refused('订单不存在')
    return order.paid ? { code: 200, msg: '支付成功' } : refused('支付结果确认中')
  }),
  'POST /revarad-api/pay/result/applePay': applePay,
  'POST /services/api/kvopay/applePay/': applePay,

  'POST /stand-ins/bill': (call) => {
    const order = billed(call)
    return order ? { code: 200, title: order.title, price: order.price.toFixed(2) } : refused('订单签名错误或已支付')
  },
  'POST /stand-ins/pay': (call) => {
    const order = billed(call)
    if (!order) return refused('订单签名错误或已支付')
    setTimeout(settle, NEWS_TAKES, order)
    return { code: 200 }
  },
  'POST /stand-ins/app-store': ({ body }) => {
    const transactionReceipt = randomUUID()
    receipts.set(transactionReceipt, { productId: String(body.productid) })
    return { code: 200, transactionIdentifier: randomUUID(), transactionReceipt }
  },

  // something to sell, for trying the payment dialog by itself
  'POST /stand-ins/order': signedIn(({ account, body }) =>
    newOrder(account, {
      title: '模拟商品',
      price: 12.5,
      totalFee: body.totalFee,
      payChannel: body.payChannel,
      productId: 'sample.product',
    }),
  ),
})
