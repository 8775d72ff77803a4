/** The bookshop: its goods, the users' carts, and what users have bought. */
import { guaranteeOrder } from '../applications/guarantee.ts'
import { type Account, crewMember } from '../shared/accounts.ts'
import { svg } from '../shared/media.ts'
import { newOrder } from '../shared/pay.ts'
import { BOOKS } from '../shared/purchases.ts'
import { pageOf, type Routes, refused, signedIn } from '../shared/server.ts'
import { stored } from '../shared/stored.ts'
import { classRecords } from '../training/trainingClasses.ts'
import { listTrainingOrders } from '../training/trainingOrders.ts'
import { drawCover, drawDetails, type Good, goods } from './goods.ts'

/**
 * No good has this as its category: asked for as imgType, it stands for the recommended goods of
 * all categories.
 */
const RECOMMENDED = 1
/**
 * In fen, and added once for each order, however many goods are in it.
 */
const FREIGHT = 1000

/** By account: how many of each good, by its id */
const carts = stored('shop carts', () => new Map<number, Map<number, number>>())
/**
 * Gives the stored map itself, so the cart routes change it in place and have nothing to write
 * back.
 */
function cartOf({ id }: Account): Map<number, number> {
  const cart = carts.get(id) ?? new Map<number, number>()
  carts.set(id, cart)
  return cart
}

interface Address {
  name: string
  phone: string
  area: string
  detail: string
}
/** Where each account had its last order sent */
const addresses = stored('shop addresses', () => new Map<number, Address>())
const sampleAddresses: Record<number, Address> = {
  [crewMember.id]: { name: '陈海波', phone: '13800000000', area: '山东省青岛市市南区', detail: '海员公寓3单元502' },
}

/**
 * Ids count from 1 in the order of the goods, and carts keep them, so new goods belong at the end.
 * Zero, text that is no number and a missing id all find nothing.
 */
const goodOf = (id: unknown): Good | undefined => goods[Number(id) - 1]
/**
 * Rounded because of binary fractions: 19.90 times 100 comes to a little less than 1990.
 */
const fenOf = (yuan: string) => Math.round(Number(yuan) * 100)

/**
 * The good has to be the very object from the list: indexOf wouldn't find a copy, and the id would
 * be 0.
 */
const recordOf = (good: Good) => {
  const { name, particulars, price, priceVip, imgType } = good
  const id = goods.indexOf(good) + 1
  return { id, name, particulars, price, priceVip, imgType, icon: `media/goods/${id}.svg` }
}

/**
 * A filter that is missing or empty lets everything through; with both given, a good has to pass
 * both.
 */
const isWanted = (good: Good, { imgType, name = '' }: Record<string, string>) =>
  (!imgType || (Number(imgType) === RECOMMENDED ? good.isRecommended : good.imgType === Number(imgType))) &&
  good.name.includes(name.trim())

/**
 * Undefined for text that isn't JSON, for a part that is missing, and for a phone number that
 * isn't eleven digits beginning with 13 to 19. Other fields that were sent are dropped.
 */
function readAddress(text: unknown): Address | undefined {
  try {
    const { name, phone, area, detail } = JSON.parse(String(text))
    return name && /^1[3-9]\d{9}$/.test(phone) && area && detail ? { name, phone, area, detail } : undefined
  } catch {
    return undefined
  }
}

/** Takes an order, one line for each good. What it costs is for the shop to say, not for the app. */
const createOrder = signedIn(({ account, body }) => {
  // A body that is no list gives no lines and is refused just below.
  const lines = (Array.isArray(body) ? body : []).map(({ commodityBusinessId, number }) => ({
    good: goodOf(commodityBusinessId),
    number: Number(number),
  }))
  const [first] = lines
  if (!first) return refused('请至少选择一个商品')
  let fen = FREIGHT
  for (const { good, number } of lines) {
    if (!good) return refused('商品已下架，请重新选择')
    // A negative number would lower the sum, so it is refused here, as are zero, fractions and
    // NaN.
    if (!Number.isInteger(number) || number < 1) return refused('商品数量有误')
    fen += fenOf(good.priceVip) * number
  }
  // The address and the way to pay are read from the first line alone. The address is remembered
  // only once every line has passed.
  const address = readAddress(body[0].particulars)
  if (!address) return refused('收货地址不完整')
  addresses.set(account.id, address)

  const title = `${first.good?.name}${lines.length > 1 ? `等${lines.length}种商品` : ''}`
  // The same sum in yuan and in fen: two pieces at 28.00 make 1000 + 2 * 2800 = 6600 fen, so price
  // is 66 and totalFee 6600.
  return newOrder(account, { kind: BOOKS, title, price: fen / 100, totalFee: fen, payChannel: body[0].payChannel })
})

export const shop = (): Routes => ({
  'GET /revarad-api/shopping/goods/list': ({ query }) => {
    const rows = goods.filter((good) => isWanted(good, query)).map(recordOf)
    return pageOf(rows, query)
  },
  'GET /revarad-api/shopping/goods/:id': ({ params }) => {
    const good = goodOf(params.id)
    if (!good) return refused('商品不存在或已下架')
    return {
      code: 200,
      data: { ...recordOf(good), saleCount: good.sold, data: `media/goods-details/${params.id}.svg` },
    }
  },
  'GET /image-host/media/goods/:name': ({ params }) => {
    const good = goodOf(Number.parseInt(params.name ?? '', 10))
    return good && svg(drawCover(good))
  },
  'GET /image-host/media/goods-details/:name': ({ params }) => {
    const good = goodOf(Number.parseInt(params.name ?? '', 10))
    return good && svg(drawDetails(good))
  },
  // the older list, which has training classes as well, and counts the same goods in its own way
  'GET /legacy-host/zeblun/commoditybusinessmodel/': ({ query, origin }) => {
    // Without a category it lists the training classes, those that end at the given time or later,
    // in reverse order. The filter has made a new array, so reversing it in place leaves the
    // source alone.
    if (!query.img_type) {
      const found = classRecords(origin).filter(({ end_time }) => end_time >= (query.end_time__gte ?? ''))
      return { count: found.length, results: found.reverse().slice(0, Number(query.limit) || 10) }
    }
    const rows = goods.filter(({ shelf }) => shelf === Number(query.img_type)).reverse()
    const start = Number(query.offset) || 0
    const results = rows.slice(start, start + (Number(query.limit) || 10)).map((good) => {
      const { id, icon, name, price, priceVip } = recordOf(good)
      // Good 3 is 5003 here. goodOf doesn't know these ids, so they can't be used with the routes
      // of the newer list.
      return { id: 5000 + id, icon, name, price, price_vip: priceVip }
    })
    return { count: rows.length, results }
  },

  'GET /services/api/orderformmodel/': (call) => guaranteeOrder(call) ?? listTrainingOrders(call),

  'GET /revarad-api/shopping/cart/goodsCount': signedIn(({ account }) => ({
    code: 200,
    data: [...cartOf(account).values()].reduce((sum, count) => sum + count, 0),
  })),
  'GET /revarad-api/shopping/cart/list': signedIn(({ account }) => {
    // Rows come in the order in which goods were first put in the cart; an id without a good is
    // left out.
    const rows = [...cartOf(account)].flatMap(([id, cartCount]) => {
      const good = goodOf(id)
      return good ? { ...recordOf(good), cartCount } : []
    })
    return { code: 200, total: rows.length, rows }
  }),
  'POST /revarad-api/shopping/cart/add': signedIn(({ account, body }) => {
    const id = Number(body.id)
    if (!goodOf(id)) return refused('商品不存在或已下架')
    const cart = cartOf(account)
    cart.set(id, (cart.get(id) ?? 0) + 1)
    return { code: 200, msg: '添加成功' }
  }),
  // what comes is the change, not the new number
  'POST /revarad-api/shopping/cart/updateNum': signedIn(({ account, body }) => {
    const cart = cartOf(account)
    const count = cart.get(Number(body.id))
    const change = Number(body.cartCount)
    if (!count) return refused('商品已不在购物车中')
    // Only steps of one are taken, and NaN fails the first test. The last piece can't be taken
    // away here: that is what the delete route is for.
    if (Math.abs(change) !== 1 || count + change < 1) return refused('商品数量有误')
    cart.set(Number(body.id), count + change)
    return { code: 200 }
  }),
  'DELETE /revarad-api/shopping/cart/del/:ids': signedIn(({ account, params }) => {
    // Takes several ids at once, such as 3,7; one that isn't in the cart changes nothing.
    for (const id of (params.ids ?? '').split(',')) cartOf(account).delete(Number(id))
    return { code: 200, msg: '删除成功' }
  }),

  'GET /revarad-api/accreditation/getUserAddressInfo': signedIn(({ account }) => {
    const address = addresses.get(account.id) ?? sampleAddresses[account.id]
    // Without an address the answer has no data field, since spreading undefined adds nothing. The
    // address itself goes out as JSON text, the form that readAddress takes.
    return { code: 200, ...(address && { data: { particulars: JSON.stringify(address) } }) }
  }),
  'POST /revarad-api/shopping/createOrder': createOrder,
})
