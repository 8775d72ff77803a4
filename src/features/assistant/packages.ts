import { toFen } from '@/common/money'
import type { CreditPackage } from './api'

const isMonthly = ({ name }: CreditPackage) => name === '包月'

/** What a package's card says besides its name and its price. */
export function offerOf(offer: CreditPackage): { badge: string; note: string } {
  if (isMonthly(offer)) return { badge: '推荐', note: '有效期内次数不限' }
  const each = toFen(offer.price) / 100 / offer.quantity
  return { badge: '', note: Number.isFinite(each) ? `低至每次${each.toFixed(2)}元` : '' }
}
