/** The mock exams of a bank: what its standard asks for, what the user has done, and where the entries lead. */
import type { SelectedBank } from '@/features/banks'
import type { QueryValues } from '@/platform/pageStack'
import { passed } from './sheet'
import type { ExamHistoryEntry, PaperStandard } from './types'

export interface MockCounts {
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

/** Stands in for the standard of a bank that has none. */
export const noPaper: PaperStandard = {
  contents: '',
  name: '',
  qnum: 0,
  duration: 0,
  customs_score: 0,
  total_score: 0,
  apply_object: '',
}

interface Context {
  bank?: SelectedBank
  paper: PaperStandard
  /** 2 where the user prefers questions that no mock exam has asked yet */
  questionType: 1 | 2
  mistakes: number
  /** Mistakes that are answered right leave their list */
  forgives: boolean
}

const records = '/pages/exercise/test-start/data-statistics/data-statistics'

const times = ({ qnum, duration }: PaperStandard) => ({ num: qnum, duration: duration * 60 })
const marks = ({ customs_score, total_score, name }: PaperStandard) => ({ customs_score, total_score, name })

const recordsQuery = ({ bank, paper, questionType }: Context) => ({
  id: bank?.contentsId,
  questionType,
  ...times(paper),
  real_id: bank?.contentsId,
})

export const entries = {
  history: {
    route: records,
    query: (context: Context) => ({ ...recordsQuery(context), type: 'kshg', name: context.paper.name }),
  },
  passRate: { route: records, query: (context: Context) => ({ ...recordsQuery(context), type: 'yctgl' }) },
  mistakes: {
    route: '/pages/exercise/exercise-answers',
    query: ({ bank, paper, mistakes, forgives }: Context) => ({
      id: bank?.contentsId,
      name: paper.name,
      num: mistakes,
      pageType: 'myError',
      deleteError: forgives ? 'yes' : 'no',
      type: 'test_total',
      otherId: bank?.otherId,
    }),
  },
  exam: {
    route: '/pages/exercise/chongci-test/chongci-test',
    query: ({ bank, paper, questionType }: Context) => ({
      content: bank?.contentsId,
      questionType,
      ...times(paper),
      pageType: 'normal',
      real_id: bank?.contentsId,
      ...marks(paper),
    }),
  },
  room: {
    route: '/pages/exercise/test-start/kongbais',
    query: ({ bank, paper }: Context) => ({
      id: bank?.contentsId,
      pageType: 'normal',
      ...marks(paper),
      ...times(paper),
      apply_object: paper.apply_object,
    }),
  },
  settings: {
    route: '/pages/exercise/test-start/kaoshi-setup/kaoshi-setup',
    query: ({ bank, paper }: Context) => ({ id: bank?.contentsId, qnum: paper.qnum }),
  },
} satisfies Record<string, { route: string; query: (context: Context) => QueryValues }>
