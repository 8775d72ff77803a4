/** The ways to English papers that have been sat. */
import type { Reviewed } from '@/features/answering/routes'
import { openPage } from '@/platform/pageStack'

interface ReviewedExam {
  exam: number
  list: Reviewed
  count: number | string
}

/** The examination among the contents of an English chapter */
const EXAM = 6

const queryOf = ({ exam, list, count }: ReviewedExam) => ({ contentId: EXAM, testId: exam, num: count, pageType: list })

/** One of the past papers. */
export const openEnglishPaper = (exam: ReviewedExam) =>
  openPage('/pages/exercise/english-exercise/english-exercise', queryOf(exam))
export const openEnglishReview = (exam: ReviewedExam) =>
  openPage('/pages/exercise/english-exercise/english-exercises', queryOf(exam))

const openCard = (word: number, type?: string) =>
  openPage('/pages/exercise/english-home/english-vocabulary/all-words/all-words', { id: word, qnum: 1, type })

/** One word by itself. */
export const openFoundWord = (word: number) => openCard(word)
/** One word, as the lists of collected words show it. */
export const openWord = (word: number) => openCard(word, 'collect')
