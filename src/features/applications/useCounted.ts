/*
 * Pairs a list loaded in one go with a total that is fetched separately. Applying a filter
 * restarts the list, and each load then asks for the count under the filter of that moment.
 */
import { reactive, ref, shallowRef } from 'vue'
import { done } from '@/common/ajax'
import type { ListReply } from '@/common/listReply'
import { usePaged } from '@/components/paged-list/usePaged'

/** A whole list under a filter, and how many rows the back end counts under the same one. */
export function useCounted<Row>(
  getRows: (filter: object) => Promise<ListReply<Row>>,
  getCount: (filter: object) => Promise<{ code?: number | string; data?: number }>,
) {
  const filter = shallowRef<object>({})
  const total = ref<number>()
  let latest = 0

  async function count(): Promise<void> {
    latest += 1
    const turn = latest
    const reply = await getCount(filter.value)
    // A late reply for an older filter is dropped, and a refused one leaves the previous total.
    if (turn === latest && done(reply)) total.value = reply.data
  }
  const rows = usePaged<Row>({
    mode: 'whole',
    // `finally` waits for the promise it gets, so the rows arrive only once the count has settled,
    // whether or not it failed.
    load: () => getRows(filter.value).finally(() => count().catch((error) => console.error('count', error))),
  })
  function apply(wanted: object): void {
    filter.value = wanted
    rows.restart()
  }
  return reactive({ rows, total, filter, apply })
}
