/** The ways to earlier exams. */
import type { PaperStandard } from '@/features/exams'
import { mockType } from '@/features/exams/routes'
import { openPage } from '@/platform/pageStack'

/**
 * Both openers below lead here; the page can tell them apart by `type`.
 */
export const records = '/pages/exercise/test-start/data-statistics/data-statistics'

type Id = number | string

/**
 * The standard has minutes, the query takes seconds: 15 becomes 900. The bank goes along twice, as
 * `id` and as `real_id`.
 */
const queryOf = (bank: Id | undefined, { qnum, duration }: PaperStandard) => ({
  id: bank,
  questionType: mockType(),
  num: qnum,
  duration: duration * 60,
  real_id: bank,
})

export const openMockRecords = (bank: Id | undefined, paper: PaperStandard) =>
  openPage(records, { ...queryOf(bank, paper), type: 'kshg', name: paper.name })

/** What the mock exams let expect of the official one. */
export const openPassRate = (bank: Id | undefined, paper: PaperStandard) =>
  openPage(records, { ...queryOf(bank, paper), type: 'yctgl' })
