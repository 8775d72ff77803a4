/** The state of the sprint hub. Everything is counted anew whenever the page shows. */
import { reactive, shallowRef } from 'vue'
import { paperStorage } from '@/common/paperStorage'
import { changeRecord, readIds, readRecord } from '@/common/recordStorage'
import { getSelectedBank, type SelectedBank, splitTitle, subjectOf, useBankUpdate } from '@/features/banks'
import { onVisit } from '@/platform/page'
import { toast } from '@/platform/toast'
import { loadedBank, paperStandard } from './paperStandard'
import { noCounts, type SprintSetRow, sprintCounts, sprintSetOf } from './sprintSet'
import type { PaperStandard } from './types'

/**
 * Turns the stored choice of a bank into the counts of its sprint set. `refresh` reads the choice,
 * splits its title into rank and subject, and only then looks for the set, because the search goes
 * by those two. It runs on each visit, and `resetExe` ends with the same count, so storage stays
 * the source and the refs just mirror it.
 */
export function useSprintSet(id: string) {
  const counts = reactive({ ...noCounts })
  const bank = shallowRef<SelectedBank>()
  /** The rank and the subject that the set is for */
  const title = shallowRef({ rank: '', subject: '' })
  const set = shallowRef<SprintSetRow>()
  const papersObj = shallowRef<PaperStandard>()
  const { isUpdated, relations, getUpdate } = useBankUpdate(id)

  function getSimplify500Summary() {
    const content = loadedBank()
    if (!content) {
      toast('请先选择有效的题库')
      Object.assign(counts, noCounts)
      return
    }
    set.value = sprintSetOf(content, title.value.rank, title.value.subject)
    if (!set.value || !id) return
    papersObj.value = paperStandard(content, set.value.content_id)
    const storage = new paperStorage(id)
    // For a two-part bank the other half's id goes to the count. `||` lets an empty or zero
    // `otherId` fall back to `id`.
    const part = String(bank.value?.otherId || id)
    const hidden = readIds(storage, 'hiddenQuestionIds')
    Object.assign(counts, sprintCounts(content, part, set.value, readRecord(storage), hidden))
    // The earlier entry is spread first, so its other fields survive and just these two are
    // replaced.
    storage.setItem('simplifyNum', {
      ...storage.getItem('simplifyNum', {}),
      simplifyTotal: counts.total,
      simplifyDone: counts.done_count,
    })
  }

  function refresh() {
    bank.value = getSelectedBank()
    const { rank, name } = splitTitle(bank.value?.title ?? '')
    title.value = { rank, subject: subjectOf(name) }
    getSimplify500Summary()
    getUpdate()
  }
  onVisit(refresh)

  /** The practice of the set alone begins anew. */
  function resetExe() {
    const storage = new paperStorage(id)
    changeRecord(storage, ({ simplifyanswers: _answers, ...record }) => {
      // Taking the place out of `progress` leaves the other places in it untouched. A record
      // without progress is returned without gaining an empty one.
      const { simplifycurrIndex: _place, ...progress } = record.progress ?? {}
      return record.progress ? { ...record, progress } : record
    })
    // Has to come before the count, which spreads the old entry into the one that it writes.
    storage.removeItem('simplifyNum')
    getSimplify500Summary()
  }

  return { counts, bank, title, set, papersObj, isUpdated, relations, refresh, resetExe }
}
