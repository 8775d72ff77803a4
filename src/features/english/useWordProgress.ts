import { reactive } from 'vue'
import { attempt, type CallOptions } from '@/common/ajax'
import { userId } from '@/common/session'
import * as api from './wordApi'

/** The user's word counts and days of study. What is shown stays until there is something newer. */
export function useWordProgress(options: CallOptions = {}) {
  const progress = reactive({
    summary: {} as api.WordSummary,
    markData: [] as { plan_date: string; info: string }[],
  })

  async function getUserEnglishWordSummary() {
    const reply = await attempt(api.getWordSummary(options))
    if (reply?.data) progress.summary = reply.data
  }
  async function getStudy() {
    const reply = await attempt(api.getStudyDays(options))
    if (reply?.results) progress.markData = reply.results.map(({ plan_date }) => ({ plan_date, info: 'dian' }))
  }
  function refresh() {
    if (userId() === '') return
    void getUserEnglishWordSummary()
    void getStudy()
  }
  return { progress, refresh }
}

/** Whole percent of the words that have been learnt. */
export const learntPercent = ({ learn_count = 0, word_count = 0 }: api.WordSummary): number =>
  word_count ? Math.min(100, Math.floor((learn_count * 100) / word_count)) : 0
