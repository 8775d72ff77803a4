/** What the user is about to buy, handed from the goods or the cart to the order. */
import { toFen, totalFen } from '@/common/money'
import { openPage } from '@/platform/pageStack'
import { getStorage, setStorage } from '@/platform/storage'
import type { ShopGoods, ShopOrderItem } from './types'

const KEY = 'updateCart'
/** Yuan, whatever is sent */
export const FREIGHT = 10

export function buy(goods: readonly (Omit<ShopGoods, 'imgType'> & { cartCount?: number })[]): void {
  const items = goods.map(({ id, name, particulars, icon, priceVip, cartCount }) => ({
    id,
    number: cartCount ?? 1,
    name,
    particulars,
    icon,
    price: priceVip,
    isInCart: cartCount !== undefined,
  }))
  setStorage(KEY, items satisfies ShopOrderItem[])
  openPage('/pages/home/shop/shop-order/shop-order')
}

export const itemsToBuy = (): ShopOrderItem[] => getStorage(KEY) || []

/** In yuan, exact to the fen. */
export function amountToPay(items: readonly ShopOrderItem[]): number {
  const pieces = items.map(({ price, number }) => ({ price, count: number }))
  return totalFen([...pieces, { price: FREIGHT, count: 1 }]) / 100
}

/** The same items at the prices of today; nothing where no price has changed. */
export function repriced(
  items: readonly ShopOrderItem[],
  goods: readonly Pick<ShopGoods, 'id' | 'priceVip'>[],
): ShopOrderItem[] | undefined {
  const priceOf = ({ id, price }: ShopOrderItem) => goods.find((other) => other.id === id)?.priceVip ?? price
  if (items.every((item) => toFen(priceOf(item)) === toFen(item.price))) return undefined
  return items.map((item) => ({ ...item, price: priceOf(item) }))
}
