import { $store } from '@/store'

/** The questions of a bank and of its other half; undefined where another bank is loaded, or none. */
export function knownQuestions(id: string, otherId?: number | string): Set<string> | undefined {
  const bank = $store.currentBankQuestions
  if (Array.isArray(bank) || !bank.results[id]) return undefined
  const other = (otherId && bank.results[otherId]) || []
  return new Set([...bank.results[id], ...other].map((question) => String(question.id)))
}
