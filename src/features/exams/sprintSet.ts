/** The selected sprint set of a bank: what was asked often in recent examinations, and what is new. */
import { inSprintSet, type OfflineExamData } from '@/features/answering'
import type { QuestionBankData } from '@/store'

/** A row of the bank's `simplifys`. */
export interface SprintSetRow {
  id: number
  rank: string
  subject: string
  /** The bank whose paper standard holds for the set */
  content_id: number
  high_frequency?: number
}

export function sprintSetOf({ extra_data }: QuestionBankData, rank: string, subject: string): SprintSetRow | undefined {
  const rows: SprintSetRow[] = extra_data.simplifys ?? []
  return rows.find((row) => row.rank === rank && row.subject === subject)
}

export const noCounts = { done_count: 0, un_do_count: 0, hide_count: 0, all_count: 0, total: 0, percent: 0 }

/** `part` is the half of the bank that the set is drawn from. */
export function sprintCounts(
  { results }: QuestionBankData,
  part: string,
  { high_frequency }: SprintSetRow,
  { simplifyanswers = {} }: Pick<OfflineExamData, 'simplifyanswers'>,
  hiddenIds: readonly (number | string)[],
): typeof noCounts {
  const hidden = new Set(hiddenIds.map(String))
  const set = (results[part] ?? []).filter((question) => inSprintSet(question, { highId: Number(high_frequency) || 0 }))
  const shown = set.filter(({ id }) => !hidden.has(String(id)))
  const done = shown.filter(({ id }) => id in simplifyanswers).length
  return {
    done_count: done,
    un_do_count: shown.length - done,
    hide_count: set.length - shown.length,
    all_count: shown.length,
    total: set.length,
    // what is hidden is not learnt: a set with hidden questions never reaches 100
    percent: set.length ? Math.round((done / set.length) * 100) : 0,
  }
}
