/** What a class costs and what an order has paid. All sums are in fen. */
import { parseJson, parseList } from '@/common/json'
import { toFen } from '@/common/money'
import type { Certificate, TrainingOrder } from './types'

type Yuan = string | number | null | undefined

/** The class whose learners buy single certificates. */
export const isUpdate = ({ train_type }: { train_type?: number | string }) => String(train_type) === '99'

/** A class without a full fee has it in the place of the deposit, and takes no deposit. */
export function fees({ price, price_vip }: { price?: Yuan; price_vip?: Yuan }) {
  const full = toFen(price) || toFen(price_vip)
  const asked = toFen(price) ? toFen(price_vip) : 0
  const deposit = asked < full ? asked : 0
  return { full, deposit, balance: full - deposit, now: deposit || full }
}

export const certificatesOf = ({ description }: { description?: string | null }) => parseList<Certificate>(description)

export const totalOf = (certificates: readonly Certificate[]) =>
  certificates.reduce((sum, { price }) => sum + toFen(price), 0)

/** "￥19.9" is written by `money(fen / 100)`; orders carry whole cents: "8000.00". */
export const yuan = (fen: number) => (fen / 100).toFixed(2)

/** What is still to be paid for this learner's place; nothing once the order is refunded. */
export const dueOf = ({ order_status, left_pay_amount }: TrainingOrder) =>
  order_status === 3 ? 0 : Math.max(0, toFen(left_pay_amount))

export function paidLabel({ price, particulars, commodity_business_info: sold }: TrainingOrder): string {
  const paid = toFen(price)
  const { full, deposit } = fees(sold)
  const buysCertificates = parseJson<{ zhengName?: unknown }>(particulars, {}).zhengName
  if (buysCertificates || paid === full) return '已付全款：'
  return paid === deposit ? '已付订金：' : '已付尾款：'
}
