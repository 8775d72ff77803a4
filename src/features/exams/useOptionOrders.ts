/**
 * Gives the options of open questions a new order each time they come up. The order is drawn before the question comes
 * into sight: the slide that a finger pulls in shows it already.
 */
import { type Ref, shallowReactive, shallowRef } from 'vue'
import type { PreparedQuestion } from '@/features/answering'
import { getStorage } from '@/platform/storage'
import type { Exam } from './exams'
import { drawOrder, type Order } from './optionOrder'

export function useOptionOrders(
  reorders: Exam['reorders'],
  index: Ref<number>,
  openQuestionAt: (place: number) => PreparedQuestion | undefined,
) {
  /** As the user has seen them last, by question */
  const orders = shallowReactive(new Map<number, Order>())
  /** Of the slides beside the one in sight, until the slides stand still again */
  const beside = shallowRef(new Map<number, Order>())

  // it can't change while an exam runs
  const choice = reorders ? getStorage<boolean | ''>(reorders.key) : false
  const wanted = choice === '' ? Boolean(reorders?.unset) : choice === true

  /** Composite questions and answered ones keep theirs. */
  function drawFor(place: number, id: number): Order {
    const question = wanted ? openQuestionAt(place) : undefined
    return question && question.type !== 7 ? drawOrder(question) : orders.get(id)
  }

  function orderAt(place: number, id: number): Order {
    if (place === index.value) return orders.get(id)
    const known = beside.value
    if (!known.has(place)) known.set(place, drawFor(place, id))
    return known.get(place)
  }

  return {
    orderAt,
    /** Called before `index` changes. */
    moving(from: { place: number; id?: number }, to: { place: number; id?: number }, byGrid: boolean) {
      if (to.id !== undefined) {
        if (!byGrid) orders.set(to.id, orderAt(to.place, to.id))
        else if (reorders?.onJump) orders.set(to.id, drawFor(to.place, to.id))
      }
      // the one on its way out stays as it is
      if (from.id !== undefined) beside.value.set(from.place, orders.get(from.id))
    },
    settled() {
      beside.value = new Map()
    },
  }
}
