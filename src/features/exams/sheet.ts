/** Scoring, and the records that an exam leaves in its bank. Records in, records out. */
import { timeText } from '@/common/dates'
import type { Answer, PreparedQuestion } from '@/features/answering'
import type { ExamAnswerSheet, ExamHistoryEntry, ExamResult } from './types'

/** Points below which an exam doesn't enter the history */
const LEAST_KEPT = 40
/** Judges exams that came without a pass mark */
const USUAL_PASS_MARK = 80

/** Only sums are rounded. Thirds of a point add up again: eighteen of thirty questions are 60 points, not 59.9994. */
const rounded = (points: number) => Math.round(points * 10_000) / 10_000

/** Points as every page shows them. What is told as 60 has also passed at 60. */
export const shownPoints = (points: unknown): number => Number((Number(points) || 0).toFixed(3))

export const newSheet = (ids: (number | string)[], startTime = 0): ExamAnswerSheet => ({
  userAnswers: {},
  scores: {},
  errorQuestions: {},
  totalScore: 0,
  answeredCount: 0,
  consumTime: 0,
  startTime,
  endTime: 0,
  allTextIds: [...new Set(ids)],
})

const lettersOf = (answer: Answer) => (typeof answer === 'string' ? [answer] : Object.values(answer)).filter(Boolean)

/** What of an answer is wrong, and which share of the question's points it earns. */
function judge({ type, rightkey, children }: PreparedQuestion, answer: Answer): { wrong?: Answer; share: number } {
  if (type !== 7 || typeof answer === 'string') {
    return answer === rightkey ? { share: 1 } : { wrong: answer, share: 0 }
  }
  const isRight = (id: unknown, letter = '') =>
    letter.trim() === String(children.find((part) => String(part.id) === String(id))?.rightkey ?? '').trim()
  const wrong = Object.entries(answer).filter(([id, letter]) => !isRight(id, letter))
  const right = children.filter(({ id }) => id in answer && isRight(id, answer[id])).length
  return { wrong: wrong.length ? Object.fromEntries(wrong) : undefined, share: right / (children.length || 1) }
}

/** What a whole answer earns of its question's points. */
export const earned = (question: PreparedQuestion, answer: Answer, points: number): number =>
  points * judge(question, answer).share

/** Puts a question's answer, the whole one, in the place of its earlier one. `points` are those of the question. */
export function applyAnswer(
  sheet: ExamAnswerSheet,
  question: PreparedQuestion,
  answer: Answer,
  points: number,
): ExamAnswerSheet {
  const { id } = question
  const { wrong } = judge(question, answer)
  const userAnswers = { ...sheet.userAnswers, [id]: answer }
  const scores = { ...sheet.scores, [id]: earned(question, answer, points) }
  const { [id]: _earlier, ...errors } = sheet.errorQuestions
  return {
    ...sheet,
    userAnswers,
    scores,
    errorQuestions: wrong === undefined ? errors : { ...errors, [id]: wrong },
    totalScore: rounded(Object.values<number>(scores).reduce((sum, score) => sum + score, 0)),
    answeredCount: Object.values<Answer>(userAnswers).flatMap(lettersOf).length,
  }
}

export interface Marks {
  totalCount: number
  passMark: number | null
  total: number
}

export function buildResult(sheet: ExamAnswerSheet, { totalCount, passMark, total }: Marks, now: number): ExamResult {
  const errorQuestionIds = Object.keys(sheet.errorQuestions)
  return {
    allTextIds: sheet.allTextIds,
    userAnswers: sheet.userAnswers,
    score: sheet.totalScore,
    totalScore: sheet.totalScore,
    totalCount,
    answeredCount: sheet.answeredCount,
    errorCount: errorQuestionIds.length,
    usedTime: sheet.consumTime,
    examTime: timeText(now),
    errorQuestionIds,
    errorQuestions: sheet.errorQuestions,
    questionScores: sheet.scores,
    customsScore: passMark,
    total_score: total,
  }
}

/** The bank's questions that mock exams found wrong, each once, with those of this exam at the end. */
export const mergeMistakes = (known: readonly (number | string)[], { errorQuestionIds }: ExamResult): string[] => [
  ...new Set([...known.map(String), ...errorQuestionIds]),
]

/** The newest exam comes first; one with too few points is not kept. */
export function addHistory(
  history: ExamHistoryEntry[],
  result: ExamResult,
  paperId: number,
  now: number,
): ExamHistoryEntry[] {
  return result.score < LEAST_KEPT ? history : [{ id: now, ...result, paperId }, ...history]
}

/** Whether an exam of the history counts as passed. */
export const passed = ({ score, customsScore }: { score?: unknown; customsScore?: unknown }): boolean =>
  shownPoints(score) >= (Number(customsScore) || USUAL_PASS_MARK)
