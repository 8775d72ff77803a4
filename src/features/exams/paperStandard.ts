import { $store, type QuestionBankData } from '@/store'
import type { PaperStandard } from './types'

/** The loaded bank; nothing where none is selected. */
export function loadedBank(): QuestionBankData | undefined {
  const bank = $store.currentBankQuestions
  return Array.isArray(bank) ? undefined : bank
}

/** What the official examination of this bank id asks for; not every bank has one. */
export function paperStandard(bank: QuestionBankData | undefined, id: unknown): PaperStandard | undefined {
  const papers: PaperStandard[] = bank?.extra_data.papers ?? []
  return papers.find(({ contents }) => String(contents) === String(id))
}
