/** The current bank as a practice hub shows it. Everything is counted anew whenever the page shows. */
import { shallowRef } from 'vue'
import { parseList } from '@/common/json'
import { paperStorage } from '@/common/paperStorage'
import type { OfflineExamData } from '@/common/practiceRecord'
import { getSelectedBank, type SelectedBank, type SpecialCounts, specialCounts, useBankUpdate } from '@/features/banks'
import { loadedBank } from '@/features/exams'
import { onVisit } from '@/platform/page'
import { getStorage } from '@/platform/storage'
import { toast } from '@/platform/toast'
import type { QuestionBankData } from '@/store'

interface Progress {
  simplifyDone?: number
}

/**
 * Reads what the phone has kept under this bank's `contentsId`. A bank that was never practised
 * has no entries, so the fallbacks leave `marks` and `done` undefined.
 */
function countBank(bank: SelectedBank, content: QuestionBankData): SpecialCounts {
  const storage = new paperStorage(bank.contentsId)
  const records = {
    hidden: parseList<number | string>(storage.peekItem('hiddenQuestionIds', [])),
    marks: storage.peekItem<OfflineExamData>('offlineExamData', {}).questionStarMark,
    done: storage.peekItem<Progress>('simplifyNum', {}).simplifyDone,
  }
  // `useHomeTab` writes `highId` when it reads a loaded bank. A missing or non-numeric value
  // counts as 0.
  return specialCounts(bank, content, records, Number(getStorage('highId')) || 0)
}

/** `then` is for what a hub does with each new count. */
export function useHub(then?: (bank: SelectedBank, counts: SpecialCounts) => void) {
  const bank = shallowRef(getSelectedBank())
  const content = shallowRef<QuestionBankData>()
  const counts = shallowRef<SpecialCounts>()
  const update = useBankUpdate(bank.value?.contentsId ?? '')

  function initAnsweredRecord() {
    const loaded = loadedBank()
    bank.value = getSelectedBank()
    // `bank` has already changed here, while `content` and `counts` keep what they held before,
    // and `then` is not called.
    if (!bank.value || !loaded) {
      toast('请先选择有效的题库')
      return
    }
    content.value = loaded
    counts.value = countBank(bank.value, loaded)
    // Runs after the three refs are set, so a hub's callback may read them as well as its
    // arguments.
    then?.(bank.value, counts.value)
  }

  // The counts come first, from what is on the phone. `getUpdate` is called even where the count
  // ended early with the message.
  function refresh() {
    initAnsweredRecord()
    update.getUpdate()
  }
  onVisit(refresh)

  return { bank, content, counts, update, refresh }
}

export type Hub = ReturnType<typeof useHub>
