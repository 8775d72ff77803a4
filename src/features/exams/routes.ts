/** The ways into the exams. What their pages know an exam by stands here and in examQuery.ts alone. */
import type { SelectedBank } from '@/features/banks'
import { openPage, type QueryValues, redirectPage } from '@/platform/pageStack'
import { getStorage, setStorage } from '@/platform/storage'
import type { PaperStandard, SprintPaper } from './types'

export const routes = {
  mockHome: '/pages/exercise/test-start/test-start',
  settings: '/pages/exercise/test-start/kaoshi-setup/kaoshi-setup',
  sprintSet: '/pages/exercise/simplify500/simplify500',
  exam: '/pages/exercise/chongci-test/chongci-test',
  classTest: '/pages/exercise/chongci-test/chongci-tests',
  result: '/pages/exercise/test-score/test-score',
  room: '/pages/exercise/test-start/kongbais',
} as const

type Id = number | string

/** In the exam of the app, which takes the place of the present page, or in the picture of the official exam room */
export type ExamPlace = 'mock' | 'room'

const open = {
  mock: (query: QueryValues) => redirectPage(routes.exam, query),
  room: (query: QueryValues) => openPage(routes.room, query),
}

/** `questionType` of the exams by the official standard: 2 where the user prefers questions that none has asked yet */
export const mockType = () => (getStorage('yxautoRemoves') === true ? 2 : 1)
export const QUICK = 3
/** That of a paper which lists its questions */
const LISTED = 1

const queryOf = ({ qnum, duration, customs_score, total_score, name }: Partial<PaperStandard> = {}) => ({
  num: qnum,
  duration: duration && duration * 60,
  customs_score,
  total_score,
  name,
})

export const openMockHome = (bank?: Id) => openPage(routes.mockHome, { id: bank })

/** An exam by the official standard. */
export const openMockExam = (bank?: Id, paper?: PaperStandard) =>
  open.mock({ content: bank, questionType: mockType(), pageType: 'normal', ...queryOf(paper), real_id: bank })
export const openExamRoom = (bank: Id | undefined, paper: PaperStandard) =>
  open.room({ id: bank, pageType: 'normal', ...queryOf(paper), apply_object: paper.apply_object })
export const openExamSettings = (bank: Id | undefined, { qnum }: PaperStandard) =>
  openPage(routes.settings, { id: bank, qnum })

/** Ten minutes with questions from the whole bank, which need not come with a standard. */
export const openQuickTest = ({ bank, title, paper }: { bank?: Id; title: string; paper?: Partial<PaperStandard> }) =>
  open.mock({
    content: bank,
    questionType: QUICK,
    pageType: 'normal',
    real_id: paper?.contents ?? bank,
    ...queryOf({ total_score: 100, name: title, ...paper, qnum: 30, duration: 10 }),
  })

export const openSprintSet = ({ bank, title }: { bank?: Id; title: string }) =>
  openPage(routes.sprintSet, { name: title, id: bank })

interface SprintSetExam {
  bank: Id
  otherBank?: Id
  set: { id: Id; high_frequency?: Id }
  paper: PaperStandard
}

export function openSprintSetExam({ bank, otherBank, set, paper }: SprintSetExam, place: ExamPlace) {
  const query = {
    pageType: 'chongci',
    tiaoType: 'simplify500',
    simplifyid: set.id,
    ...queryOf(paper),
    otherId: otherBank,
  }
  if (place === 'mock') open.mock({ content: bank, highId: set.high_frequency, ...query, real_id: bank })
  else open.room({ id: bank, ...query, apply_object: paper.apply_object })
}

interface SprintPaperExam {
  bank: SelectedBank
  paper: SprintPaper
  standard?: PaperStandard
  title?: string
}

/** Holds for a paper of which the bank tells nothing */
const usual = { duration: 60, customs_score: 80, total_score: 100, apply_object: '' }

/** Answers, mistakes and history go to the bank itself, whichever of its parts the questions come from. */
export function openSprintPaper({ bank, paper, standard, title = bank.title }: SprintPaperExam, place: ExamPlace) {
  const known = { ...(standard ?? usual), qnum: paper.questions.length }
  const query = { pageType: 'chongci', ...queryOf(known), paperId: standard?.contents ?? paper.content_id }
  // too many for an address
  setStorage('chongciQuestions', paper.questions)
  if (place === 'mock')
    open.mock({ content: paper.content_id, questionType: LISTED, ...query, name: title, id: bank.contentsId })
  else
    open.room({
      id: paper.content_id,
      ...query,
      name: bank.title.split('-')[1],
      apply_object: known.apply_object,
      storageId: bank.contentsId,
    })
}

/** A teacher's paper. */
export const openClassTest = (test: { paper: Id; count: number; minutes: number; title?: string }) =>
  openPage(routes.classTest, {
    content: test.paper,
    questionType: LISTED,
    num: test.count,
    duration: test.minutes * 60,
    pageType: 'teacher',
    real_id: test.paper,
    name: test.title,
  })
