import { reactive } from 'vue'
import { accepted, attempt, type CallOptions } from '@/common/ajax'
import { useKnown } from '@/common/known'
import { onDelivery } from '@/common/sendQueue'
import { requireSignIn, userId } from '@/common/session'
import { openWords, type WordListName } from './entries'
import * as api from './wordApi'

const counts = { all: 'left_count', learn: 'learn_count', collect: 'collect_count', hide: 'hide_count' } as const

/** The user's word counts and days of study. What is shown stays until there is something newer. */
export function useWordProgress(options: CallOptions = {}) {
  // a guest has none
  const { value: summary, ...asked } = useKnown<api.WordSummary>(async (known, quiet) =>
    userId() === '' ? {} : (accepted(await api.getWordSummary(quiet ? options : {})).data ?? known ?? {}),
  )
  const progress = reactive({ summary, markData: [] as { plan_date: string; info: string }[] })

  async function getStudy() {
    const reply = await attempt(api.getStudyDays(options))
    if (reply?.results) progress.markData = reply.results.map(({ plan_date }) => ({ plan_date, info: 'dian' }))
  }
  function refresh() {
    void asked.refresh()
    if (userId() !== '') void getStudy()
  }
  onDelivery(() => summary.value && refresh())

  /** The list is as long as its count. */
  async function openList(list: WordListName, rank?: string) {
    const known = requireSignIn() && (await asked.settled())
    if (known) openWords(list, known[counts[list]], rank)
  }
  return { progress, refresh, openList }
}

/** Whole percent of the words that have been learnt. */
export const learntPercent = ({ learn_count = 0, word_count = 0 }: api.WordSummary): number =>
  word_count ? Math.min(100, Math.floor((learn_count * 100) / word_count)) : 0
