/**
 * Which questions each bank holds, beside their content: counting what is done takes no more, and neither a start nor
 * the list of banks should read megabytes for it.
 */
import { hasStorage, peekStorage, removeStorage, setStorage, storageKeys } from '@/platform/storage'
import { $store, type QuestionBankData } from '@/store'

const KEY = 'questionIds:'

export function keepQuestionIds({ results }: Pick<QuestionBankData, 'results'>): void {
  for (const [bank, questions] of Object.entries(results)) {
    setStorage(
      KEY + bank,
      questions.map(({ id }) => id),
    )
  }
}

/** Undefined for a bank that an earlier version has downloaded, until it is selected or updated. */
export function questionIds(bank: string): readonly number[] | undefined {
  if (!hasStorage(KEY + bank)) {
    const loaded = $store.currentBankQuestions
    if (!Array.isArray(loaded) && loaded.results[bank]) keepQuestionIds(loaded)
  }
  return peekStorage(KEY + bank)
}

/** Without a list, those of all banks. */
export function forgetQuestionIds(banks?: string[]): void {
  const keys = banks?.map((bank) => KEY + bank) ?? storageKeys().filter((key) => key.startsWith(KEY))
  for (const key of keys) removeStorage(key)
}
