import { $http, type CallOptions } from '@/common/ajax'
import { turns } from '@/common/inTurn'
import { readList } from '@/common/listReply'
import { withNumbers } from '@/common/numbers'
import { $once, isGone } from '@/common/once'
import type { PayOrderReply } from '@/components/payment/rules'
import type { PayType } from '@/components/payment/variants'
import { settings } from '@/settings'
import type { CartItem, GoodsDetails, ShopAddress, ShopGoods, ShopOrderItem } from './types'

const WHOLE = { pageNum: 1, pageSize: 1000 }

export const getGoodsList = (imgType: number | '', name: string) =>
  $http.get<{ rows?: ShopGoods[] }>('/shopping/goods/list', { imgType, name, ...WHOLE }, { noAuth: true })

export const getGoods = (id: string | number) => $http.get<{ data?: GoodsDetails }>(`/shopping/goods/${id}`)

export interface ListedGoods {
  id: number
  icon: string
  name: string
  price_vip: number | string
  price: number | string
}
/** The older list, which has ids of its own. */
export const getListedGoods = (img_type: number, { offset, size }: { offset: number; size: number }) =>
  $http.get<{ count?: number; results?: ListedGoods[] }>(`${settings.legacyHost}zeblun/commoditybusinessmodel/`, {
    img_type,
    type_commodity_business: 5,
    status: 1,
    limit: size,
    offset,
    is_deleted: false,
    ordering: '-id',
  })

export const getGoodsCount = (options?: CallOptions) =>
  $http.get<{ data?: number }>('/shopping/cart/goodsCount', undefined, options)
/** The pieces of these goods that the cart holds: what else is put in says nothing of them. */
async function getPieces(of: number) {
  const row = readList(await getCart()).rows.find(({ id }) => id === of)
  return Array.from({ length: row?.cartCount ?? 0 }, (_, id) => ({ id }))
}
const queues = new Map<number, ReturnType<typeof turns>>()
/** Each call puts one more in. Those of the same goods wait for each other: they would be taken for one. */
export function addToCart(id: number) {
  const inTurn = queues.get(id) ?? turns()
  queues.set(id, inTurn)
  return inTurn(() => $once.post('/shopping/cart/add', { id }, { find: () => getPieces(id) }))
}
export const getCart = (options?: CallOptions) =>
  withNumbers($http.get<{ rows?: CartItem[] }>('/shopping/cart/list', WHOLE, options), 'cartCount')
/** Takes the change, not the new number. */
export const updateCartNum = (id: number, cartCount: 1 | -1, options?: CallOptions) =>
  $http.post('/shopping/cart/updateNum', { id, cartCount }, { noToast: true, ...options })
const those = (ids: number[]) => `/shopping/cart/del/${ids.join()}`
export const deleteFromCart = (ids: number[]) =>
  $once.delete(those(ids), {}, { isDone: () => isGone(getCart(), ...ids) })
/** The same for goods that have been paid for, which a queue takes out. */
export const removeBought = (ids: number[], options: CallOptions) => $http.delete(those(ids), {}, options)

export const getStoredAddress = () =>
  $http.get<{ data?: { particulars?: string } }>('/accreditation/getUserAddressInfo', {}, { quiet: true })

export function createOrder(
  items: readonly ShopOrderItem[],
  { name, phone, area, detail }: ShopAddress,
  remark: string,
  payChannel: PayType,
) {
  const particulars = JSON.stringify({ name, phone, area, detail, remark })
  const lines = items.map(({ id, number }) => ({
    commodityBusinessId: id,
    payChannel,
    address: area + detail,
    particulars,
    // on an iPhone, too: the back end knows no other for the shop
    channel: 'android',
    number,
  }))
  return $http.post<{ data?: PayOrderReply }>('/shopping/createOrder', lines)
}
