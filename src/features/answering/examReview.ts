import type { QuestionRecord } from '@/store'
import { idOf } from './lists'
import type { AnswerMap } from './types'

/** The answer sheet of an exam on the phone. Composite questions hold the letters of their parts. */
export interface ExamSheet {
  /** Wrong answers alone */
  errorQuestions?: AnswerMap
  /** In the order of the paper */
  allTextIds?: (number | string)[]
  userAnswers?: AnswerMap
}

const isGiven = (answer: AnswerMap[string] | undefined) =>
  typeof answer === 'object' ? Object.keys(answer).length > 0 : Boolean(answer)

/** The wrong questions of an exam in the bank's order, or all of them in the paper's. */
export function reviewExam(pageType: string, sheet: ExamSheet, bank: QuestionRecord[]) {
  const { errorQuestions = {}, allTextIds = [], userAnswers = {} } = sheet
  if (pageType === 'viewError') {
    return { questions: bank.filter((question) => isGiven(errorQuestions[idOf(question)])), answers: errorQuestions }
  }
  const byId = new Map(bank.map((question) => [idOf(question), question]))
  const questions = allTextIds.map((id) => byId.get(String(id).trim())).filter((question) => question !== undefined)
  return { questions, answers: userAnswers }
}
