/** What is bought for a class: the ways to pay for it, each with its amounts and its order. */
import { parseJson } from '@/common/json'
import { money, toFen } from '@/common/money'
import type { Sale } from '@/components/checkout/sale'
import { certificatesOf, dueOf, fees, isUpdate, totalOf, yuan } from './fees'
import type { Certificate, ClassRecord, Learner, TrainingOrder } from './types'

export interface Purchase {
  learner: Partial<Learner>
  school: string
  /** The class, and the certificates chosen */
  names: string[]
  amounts: [label: string, amount: string][]
  sale: Sale
}

const amount = (fen: number) => money(fen / 100)

/**
 * `whole`: the full fee at once, where a deposit would do. Nothing where none of the chosen certificates is sold any more.
 */
export function placeOf(
  value: ClassRecord,
  learner: Learner,
  chosen: readonly Certificate[],
  whole: boolean,
): Purchase | undefined {
  const { full, deposit, balance } = fees(value)
  const about = { learner, school: value.school?.name ?? '', names: [value.name] }
  const sold = { commodityBusinessId: value.id, particulars: learner }

  if (isUpdate(value)) {
    // as the class sells them now, whatever the form has handed over
    const offered = certificatesOf(value)
    const bought = chosen.flatMap(({ name }) => offered.find((certificate) => certificate.name === name) ?? [])
    if (!bought.length) return undefined
    const zhengName = bought.map(({ name }) => name)
    const total = totalOf(bought)
    const sale = { ...sold, price: String(total / 100), particulars: { ...learner, zhengName } }
    return { ...about, names: [value.name, ...zhengName], amounts: [['总价', amount(total)]], sale }
  }
  if (!deposit || whole) {
    const price = toFen(value.price) ? value.price : (value.price_vip ?? 0)
    return { ...about, amounts: [['总价', amount(full)]], sale: { ...sold, price } }
  }
  return {
    ...about,
    amounts: [
      ['总价', amount(full)],
      ['定金', amount(deposit)],
      ['尾款', money(balance / 100, 'cents')],
    ],
    sale: { ...sold, price: value.price_vip ?? 0 },
  }
}

/** What is still due on a place that a deposit holds. */
export function balanceOf(order: TrainingOrder): Purchase {
  const { id, name, school_name } = order.commodity_business_info
  const learner = parseJson<Partial<Learner>>(order.particulars, {})
  const due = dueOf(order)
  const { full } = fees(order.commodity_business_info)
  return {
    learner,
    school: school_name,
    names: [name],
    amounts: [
      ['总价', amount(full)],
      ['已交定金', money(order.price)],
      ['剩余尾款', money(due / 100, 'cents')],
    ],
    sale: { commodityBusinessId: id, part: `balance of ${order.id}`, price: yuan(due), particulars: learner },
  }
}
