/** What the result page tells of an exam. */
import type { Query } from '@/platform/pageStack'
import type { ExamAnswerSheet } from './types'

interface Figures {
  unanswered: number
  right: number
  /** Seconds */
  time: number
}

const numberOf = (value: unknown) => Number(value) || 0

/** Of an exam on the phone. A composite question counts once. */
export function sheetFigures({ allTextIds, userAnswers, errorQuestions, consumTime }: ExamAnswerSheet): Figures {
  const answered = Object.keys(userAnswers).length
  return {
    unanswered: allTextIds.length - answered,
    right: answered - Object.keys(errorQuestions).length,
    time: consumTime,
  }
}

/** Of an exam that the back end has counted. */
export function queryFigures({ num, answer_num, errorNum, consum_time }: Query): Figures {
  return {
    unanswered: Math.max(0, numberOf(num) - numberOf(answer_num)),
    right: Math.max(0, numberOf(answer_num) - numberOf(errorNum)),
    time: numberOf(consum_time),
  }
}

/** In per cent, of the questions that were answered. */
export function rightRate(right: number, wrong: unknown): string {
  const answered = right + numberOf(wrong)
  return (answered ? (right / answered) * 100 : 0).toFixed(2)
}
