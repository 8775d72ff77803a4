/** What the user has done of a bank's mock exams. */
import { passed } from './sheet'
import type { ExamHistoryEntry } from './types'

interface MockCounts {
  jige_count: number
  kaoshi_count: number
  cuo_count: number
}

/** `known` are the bank's questions: an update may have taken back one that a mock exam found wrong. */
export const mockCounts = (
  history: ExamHistoryEntry[],
  mistakes: readonly (number | string)[],
  known?: ReadonlySet<string>,
): MockCounts => ({
  jige_count: history.filter(passed).length,
  kaoshi_count: history.length,
  cuo_count: mistakes.filter((id) => known?.has(String(id).trim()) ?? true).length,
})
