import { computed, reactive } from 'vue'
import { accepted } from '@/common/ajax'
import { type KnownOptions, useKnown } from '@/common/known'
import { requireSignIn, userId } from '@/common/session'
import { openWords, type WordListName } from './entries'
import * as api from './wordApi'

const counts = { all: 'left_count', learn: 'learn_count', collect: 'collect_count', hide: 'hide_count' } as const

/** The user's word counts and days of study. A guest has none. */
export function useWordProgress(options: KnownOptions = {}) {
  const summary = useKnown<api.WordSummary>(
    async (known) => (userId() === '' ? {} : (accepted(await api.getWordSummary()).data ?? known ?? {})),
    options,
  )
  const days = useKnown(
    async () => (userId() === '' ? [] : (accepted(await api.getStudyDays()).results ?? [])),
    options,
  )
  const progress = reactive({
    summary: summary.value,
    markData: computed(() => (days.value.value ?? []).map(({ plan_date }) => ({ plan_date, info: 'dian' }))),
  })
  function refresh() {
    void summary.refresh()
    void days.refresh()
  }

  /** The list is as long as its count. */
  async function openList(list: WordListName, rank?: string) {
    const known = requireSignIn() && (await summary.settled())
    if (known) openWords(list, known[counts[list]], rank)
  }
  return { progress, refresh, openList }
}

/** Whole percent of the words that have been learnt. */
export const learntPercent = ({ learn_count = 0, word_count = 0 }: api.WordSummary): number =>
  word_count ? Math.min(100, Math.floor((learn_count * 100) / word_count)) : 0
