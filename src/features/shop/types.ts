type Yuan = number | string

export interface ShopGoods {
  id: number
  name: string
  /** What tells it from the like: a number of volumes, a size */
  particulars: string
  /** What it cost */
  price: Yuan
  /** What is charged */
  priceVip: Yuan
  icon: string
  imgType: number
}

export interface GoodsDetails extends ShopGoods {
  saleCount: number
  /** The path of a long picture */
  data: string
}

export interface CartItem extends Omit<ShopGoods, 'imgType'> {
  cartCount: number
}

/** What is bought, on its way to the order. */
export interface ShopOrderItem {
  id: number
  number: number
  name: string
  particulars: string
  icon: string
  /** What is charged for one */
  price: Yuan
  isInCart?: boolean
}

export interface ShopAddress {
  name: string
  phone: string
  /** Province, city and district in one word */
  area: string
  detail: string
}
