/** For how long a payment is waited for. */
import { isPaid, type UnsettledOrder } from '@/common/unsettledOrders'
import { untilShownFor } from '@/platform/app'

/** Milliseconds until the screen is the user's again: 17 quick checks */
const PATIENCE = 16_000
const CHECK_AGAIN_AFTER = 1000
/** A provider's news reaches the back end within seconds */
const CHECKS_FOR_NEWS = 5

export const sleep = (milliseconds: number) => new Promise((resolve) => setTimeout(resolve, milliseconds))

/** Undefined where it takes longer than anybody waits before the app: the work goes on behind. */
export const unlessLate = <Answer>(work: Promise<Answer>): Promise<Answer | undefined> =>
  Promise.race([work, untilShownFor(PATIENCE).then(() => undefined)])

/** Asks until it is paid, for as long as the try lasts. Answers as `isPaid` does. */
export async function untilPaid(order: UnsettledOrder, isOver: () => boolean, checks = Number.POSITIVE_INFINITY) {
  let paid: boolean | undefined
  for (let check = 0; check < checks && !paid && !isOver(); check++) {
    if (check) await sleep(CHECK_AGAIN_AFTER)
    if (!isOver()) paid = await isPaid(order)
  }
  return paid
}

/** Gives the provider's news the time to arrive: the money may be taken though the phone doesn't know of it. */
export const waitForNews = (order: UnsettledOrder, isOver: () => boolean) => untilPaid(order, isOver, CHECKS_FOR_NEWS)
