import { $http } from '@/common/ajax'
import { toFen } from '@/common/money'
import type { PayOrderReply } from '@/components/payment/rules'
import type { PayType } from '@/components/payment/variants'

/** What a user is about to buy. */
export interface Sale {
  commodityBusinessId: number | string
  /** Yuan, as the seller has them */
  price: string | number
  /** Who buys, in the order in which the service reads it */
  particulars: object
  /** Tells it from other payments for the same product */
  part?: string
  /** The appointment that is paid for */
  other_id?: number | string
}

/** The order that the back end makes before anything is paid. */
export const orderRequest = ({ commodityBusinessId, price, particulars, other_id }: Sale, payChannel: PayType) => ({
  number: 1,
  channel: 'android',
  payChannel,
  // 100 × 19.9 would not be 1990
  totalFee: toFen(price),
  price,
  commodityBusinessId,
  particulars: JSON.stringify(particulars),
  ...(other_id === undefined ? {} : { other_id }),
})

export const sendOrder = (order: object) =>
  $http.post<{ data?: PayOrderReply }>('/services/api/kvopay/create_four_small_certs_order/', order)
export const createOrder = (sale: Sale, payChannel: PayType) => sendOrder(orderRequest(sale, payChannel))
