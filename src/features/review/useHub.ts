/** The user's own lists of one bank: their counts, and what a tap on one of them does. */
import { computed, ref, shallowRef } from 'vue'
import { confirm } from '@/common/confirm'
import { useKnown } from '@/common/known'
import { requireNetwork } from '@/common/network'
import { paperStorage } from '@/common/paperStorage'
import { changeRecord, readIds, readRecord } from '@/common/recordStorage'
import { getCurrentDate, knownQuestions } from '@/features/answering'
import { openErrorProne, openMostCollected, openOwnList } from '@/features/answering/routes'
import { getAskSummary } from '@/features/assistant'
import { getSelectedBank } from '@/features/banks'
import { onPage, usePageQuery } from '@/platform/page'
import { getStorage, setStorage } from '@/platform/storage'
import { countQuestions, hubTabs } from './hubTabs'
import { openBreakings } from './routes'

const OFFLINE = '离线模式下 该功能不可用'

/**
 * Works on one bank, the one in the page's query or else the selected one. `counts` belongs to the
 * active tab alone, and nothing here watches `active`: whoever switches the tab has to call
 * `refresh` for the new counts.
 */
export function useHub() {
  const bank = getSelectedBank()
  const { id = String(bank?.contentsId ?? 0), type } = usePageQuery()
  const storage = new paperStorage(id)
  // A `type` that matches no tab falls back to the tab with id 1.
  const active = ref<number | string | null | undefined>(hubTabs.find(({ key }) => key === type)?.id ?? 1)
  const tab = computed(() => hubTabs.find((row) => row.id === active.value) ?? (hubTabs[0] as (typeof hubTabs)[number]))

  const autoRemove = ref(false)
  const counts = shallowRef<Record<string, number>>({})
  const { title: name, otherId } = bank ?? {}

  // Reads everything from storage again, since answering on other pages changes it. `counts` is a
  // shallow ref, so it must get a new object; changing a count inside the old one would not update
  // the page.
  function refresh() {
    autoRemove.value = getStorage('autoRemove') === true
    const records = {
      record: readRecord(storage),
      collected: readIds(storage, 'collectedQuestionIds'),
      hidden: readIds(storage, 'hiddenQuestionIds'),
      today: getCurrentDate(),
    }
    counts.value = countQuestions(tab.value, records, knownQuestions(id, otherId))
  }
  // Once right away, so that the first rendering has its counts, then at each refresh of the page.
  refresh()
  onPage('refresh', refresh)

  /** A worked explanation has come and not been read */
  const { value: hasNews } = useKnown(async () => Boolean((await getAskSummary())?.view_count))

  async function ifOnline(open: () => void) {
    if (await requireNetwork(OFFLINE)) open()
  }

  return {
    active,
    tab,
    counts,
    autoRemove,
    hasNews,
    refresh,

    // Stored as well as shown: `refresh` takes the value from storage and would otherwise undo the
    // switch.
    switchRemoval(on: boolean) {
      autoRemove.value = on
      setStorage('autoRemove', on)
    },

    /** Nothing opens behind a count of 0. */
    openList(selection: string) {
      const num = counts.value[selection]
      if (!num) return
      const { pageType } = tab.value
      // The switch concerns the list of mistakes; for other lists it is left undefined rather than
      // false.
      const forgives = pageType === 'myError' ? autoRemove.value : undefined
      openOwnList({ list: pageType, selection, bank: id, otherBank: otherId, count: num, title: name, forgives })
    },

    openErrorProne: () => ifOnline(() => openErrorProne({ bank: id, title: name })),
    openMostCollected: () => ifOnline(() => openMostCollected({ bank: id, title: name })),
    openBreakings: () => ifOnline(openBreakings),

    async clear() {
      if (!(await confirm({ title: '提示', text: '您是否确认清空？', yes: '立即清空', deletes: true }))) return
      const { maps, list } = tab.value.clears
      // Which parts are emptied depends on the tab: with maps `a` and `b` the record gets `{ a:
      // {}, b: {} }` merged in, and its other parts stay.
      changeRecord(storage, (record) => Object.assign(record, Object.fromEntries(maps.map((map) => [map, {}]))))
      // Some lists are kept under a storage key of their own, outside the record.
      if (list) storage.removeItem(list)
      // The counts are still those from before the clearing until they are read again.
      refresh()
    },
  }
}
