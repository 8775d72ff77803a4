/** What the user is about to buy, handed from the goods or the cart to the order. */
import { totalFen } from '@/common/money'
import { openPage } from '@/platform/pageStack'
import { getStorage, setStorage } from '@/platform/storage'
import type { ShopGoods, ShopOrderItem } from './types'

const KEY = 'updateCart'
/** Yuan, whatever is sent */
export const FREIGHT = 10

export function buy(goods: readonly (Omit<ShopGoods, 'imgType'> & { cartCount?: number })[]): void {
  const items = goods.map(({ id, name, particulars, icon, priceVip, cartCount = 1 }) => ({
    id,
    number: cartCount,
    name,
    particulars,
    icon,
    price: priceVip,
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
