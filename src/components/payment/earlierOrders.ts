/** Before another order for the same: an earlier one may have been paid without the phone's learning of it. */
import { earlierOrders, hold, isSame, notePaid, successOf, troubleWith } from '@/common/unsettledOrders'
import { showModal } from '@/platform/modal'
import type { Seller } from './useSeller'
import { untilPaid, waitForNews } from './waiting'

/** `order`: another one, as the user wants it. `wait`: none for now. `over`: that was all, and the next page has had its turn */
export type Decision = 'order' | 'wait' | 'over'

export async function settleEarlier(seller: Seller, isOver: () => boolean): Promise<Decision> {
  const { keep, purchase, whilePaying, leadOn } = seller
  const earlier = earlierOrders(purchase())

  async function decide(): Promise<Decision> {
    const answers = await Promise.all(
      earlier.map((order) => Boolean(order.paid) || whilePaying(waitForNews(order, isOver))),
    )
    if (isOver()) return 'wait'
    const paid = earlier.filter((_, at) => answers[at])
    if (paid.length) {
      // it may also be something new, typed in on this page
      const buysMore = await showModal({ ...successOf(paid), cancel: '不再支付', confirm: '再买一单' })
      if (isOver()) return 'wait'
      for (const order of paid) notePaid(order)
      if (!buysMore) {
        // what else stands on this page isn't bought yet
        if (!paid.some((order) => isSame(order.purchase, purchase()))) return 'wait'
        await leadOn()
        return 'over'
      }
    }
    const open = earlierOrders(purchase()).findLast((order) => !order.paid)
    if (!open) return 'order'
    const content = '上一笔订单的支付结果尚未确认，再次支付可能重复扣款'
    const again = { ...troubleWith(open.orderNo), content, cancel: '稍后再试', confirm: '重新支付' }
    const confirmed = new AbortController()
    let isAnswered = false
    untilPaid(open, () => isAnswered || isOver()).then((isPaid) => isPaid && confirmed.abort())
    const paysAgain = await showModal({ ...again, signal: confirmed.signal })
    isAnswered = true
    // the news has come while the question stood there
    if (confirmed.signal.aborted) return decide()
    return paysAgain ? 'order' : 'wait'
  }

  if (!earlier.length) return 'order'
  for (const order of earlier) keep(order)
  return hold(earlier, decide)
}
