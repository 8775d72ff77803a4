/** The ways into the answering screens, with the names by which they know their lists and what comes with them. */
import { openPage, type QueryValues } from '@/platform/pageStack'
import type { ListName } from './runs'

export const routes = {
  practice: '/pages/exercise/exercise-answer',
  ownList: '/pages/exercise/exercise-answers',
  question: '/pages/home/library/question-detail-dialog/question-detail-dialog',
} as const

type Id = number | string

interface Questions<List> {
  /** A row of `runs` */
  list: List
  bank?: Id
  /** The other half of a two-part bank */
  otherBank?: Id
  count?: Id
  title?: string
  /** The subject, where the title is that of a part */
  subject?: string
}

const queryOf = ({ list, bank, otherBank, count, title, subject }: Questions<string>): QueryValues => ({
  id: bank,
  num: count,
  pageType: list,
  name: title,
  subject,
  otherId: otherBank,
})

interface Practice extends Questions<ListName<'exercise-answer'>> {
  chapter?: Id
  section?: Id
  /** How many questions of the bank the user has hidden */
  hidden?: Id
}

/** Questions to practise, as a bank or the back end lists them. */
export const openPractice = ({ chapter, section, hidden, ...questions }: Practice, open = openPage) =>
  open(routes.practice, { ...queryOf(questions), zhangjieId: chapter, nodeId: section, hidnum: hidden })

export interface OwnList extends Questions<ListName<'exercise-answers'>> {
  /** Which of the wrong, collected or hidden questions */
  selection?: string
  /** Wrong questions that are answered right leave the list */
  forgives?: boolean
  /** The least `sprint_count` of the sprint set */
  highId?: Id
  rank?: string
}

/** Questions chosen by what the user did with them, or by what they are. */
export const openOwnList = ({ selection, forgives, highId, rank, ...questions }: OwnList) =>
  openPage(routes.ownList, {
    ...queryOf(questions),
    type: selection,
    deleteError: forgives === undefined ? undefined : forgives ? 'yes' : 'no',
    highId,
    rank,
  })

/** As many as the back end lists for all users */
const TOP = 200
type Bank = Pick<Questions<string>, 'bank' | 'title'>

export const openErrorProne = (bank: Bank) => openPractice({ list: 'yicuo', count: TOP, ...bank })
export const openMostCollected = (bank: Bank) => openOwnList({ list: 'highcollect', count: TOP, ...bank })

/** The wrong answers of an exam, or all of them */
export type Reviewed = 'viewError' | 'lookBack'

/** An exam that the phone has counted, of the bank's history. */
export const openExamReview = (exam: Omit<Questions<Reviewed>, 'subject'> & { exam: Id }) =>
  openPage(routes.practice, { testId: exam.exam, ...queryOf(exam), type: 'kshg' })

/** A student's answers to a class paper. */
export const openClassReview = (attempt: Omit<Questions<Reviewed>, 'bank'> & { attempt: Id; paper?: Id }) =>
  openPage(routes.practice, {
    testId: attempt.attempt,
    ...queryOf({ ...attempt, bank: attempt.paper }),
    qtype: 'teacher',
  })

/** A class paper as its teacher sees it. */
export const openClassPaper = ({ paper, count, title }: { paper: Id; count: number; title?: string }) =>
  openPage(routes.practice, {
    paperId: paper,
    ...queryOf({ list: 'teacher', bank: paper, count, title }),
    qtype: 'teacher',
  })

export const openQuestion = (id: number) => openPage(routes.question, { id })
