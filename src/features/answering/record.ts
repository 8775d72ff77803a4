/** Judging, and what an answer changes in a bank's practice record. Records in, records out. */
import { parseJson } from '@/common/json'
import type { QuestionRecord } from '@/store'
import type { Answer, AnswerMap, OfflineExamData, OwnAnswers } from './types'

const MOST_ERRORS_COUNTED = 5

/** Which parts of the record the answers of a list reach. */
export interface Writes {
  /** Done and wrong questions of the bank */
  bank: boolean
  /** The record of the lists that are filtered on the phone */
  filtered: boolean
  /** The ordered practice keeps its own wrong answers */
  ordered?: boolean
  /** The list remembers its own answers */
  own?: OwnAnswers
  /** A right answer takes the question off the wrong ones */
  forgives: boolean
}

type MapName = 'answers' | 'errorAnswers' | 'errorAnswer' | 'simplifyanswers' | 'simplifyerrorAnswers' | OwnAnswers

export interface GivenAnswer {
  questionId: number | string
  /** For a part of a composite question */
  subId?: number | string
  letter: string
  right: boolean
  /** Counted from 1 */
  position: number
  total: number
}

const withAnswer = (map: AnswerMap | undefined, { questionId, subId, letter }: GivenAnswer): AnswerMap => {
  const earlier = map?.[questionId]
  const answer = subId === undefined ? letter : { ...(typeof earlier === 'object' ? earlier : {}), [subId]: letter }
  return { ...map, [questionId]: answer }
}

/** Takes an answer out again; of a composite question only the part. */
const withoutAnswer = (map: AnswerMap | undefined, { questionId, subId }: GivenAnswer): AnswerMap => {
  const { [questionId]: earlier, ...rest } = map ?? {}
  if (subId === undefined || typeof earlier !== 'object') return rest
  const { [subId]: _gone, ...parts } = earlier
  return { ...rest, [questionId]: parts }
}

export function applyAnswer(
  record: OfflineExamData,
  given: GivenAnswer,
  writes: Writes,
  today: string,
): OfflineExamData {
  const { questionId, subId, right, position, total } = given
  const next = { ...record }
  const add = (key: MapName) => {
    next[key] = withAnswer(record[key], given)
  }
  const remove = (key: 'errorAnswers' | 'errorAnswer') => {
    if (record[key] && questionId in record[key]) next[key] = withoutAnswer(record[key], given)
  }

  if (writes.bank) add('answers')
  if (writes.filtered) add('simplifyanswers')
  if (writes.own) add(writes.own)

  const daily = record.dailyErrors?.[today]
  next.dailyErrors = { [today]: daily ?? {} }
  if (right) {
    if (writes.forgives) {
      remove('errorAnswers')
      if (writes.ordered) remove('errorAnswer')
      if (daily && questionId in daily) next.dailyErrors = { [today]: withoutAnswer(daily, given) }
      // a part of a composite carries its question's id: alone it could be another question's
      const answered = subId === undefined ? String(questionId) : `${subId}-${questionId}`
      next.correctQuestionIds = [...new Set(record.correctQuestionIds).add(answered)]
      next.correctCount = next.correctQuestionIds.length
    }
  } else {
    if (writes.bank) add('errorAnswers')
    if (writes.ordered) add('errorAnswer')
    if (writes.filtered) add('simplifyerrorAnswers')
    next.dailyErrors = { [today]: withAnswer(daily, given) }
    const count = Math.min(MOST_ERRORS_COUNTED, (record.errorCounts?.[questionId] ?? 0) + 1)
    next.errorCounts = { ...record.errorCounts, [questionId]: count }
  }

  next.progress = { ...record.progress, currIndex: position }
  if (writes.filtered) Object.assign(next.progress, { simplifycurrIndex: position, totalNum: total })
  return next
}

const without = <Value>(map: Record<string, Value> | undefined, id: number | string) => {
  const { [id]: _gone, ...rest } = map ?? {}
  return rest
}

/** The question is no longer a wrong one; that it was answered stays. */
export function forgetErrors(record: OfflineExamData, id: number | string, today: string): OfflineExamData {
  return {
    ...record,
    errorAnswers: without(record.errorAnswers, id),
    simplifyerrorAnswers: without(record.simplifyerrorAnswers, id),
    errorCounts: without(record.errorCounts, id),
    dailyErrors: { ...record.dailyErrors, [today]: without(record.dailyErrors?.[today], id) },
  }
}

export const RIGHT = 1
export const WRONG = 0
export const OPEN = 3

/** The right letters of a composite question's parts, by their ids. */
function rightParts({ rightkey, children }: QuestionRecord): Record<string, string> {
  const lists = [rightkey, children].map((list) => parseJson<{ id: number; rightkey: string }[]>(list, []))
  const pairs = lists.find((list) => Array.isArray(list) && list.length) ?? []
  return Object.fromEntries(pairs.map((part) => [part.id, part.rightkey]))
}

/**
 * How a question stands in the jump grid. A composite is wrong as soon as one of its parts is; once the exam `isOver`,
 * a part without an answer is wrong too.
 */
export function statusOf(question: QuestionRecord, answer: Answer | undefined, isOver = false): number {
  if (!answer) return OPEN
  if (typeof answer === 'string') return answer === question.rightkey ? RIGHT : WRONG
  if (!Object.keys(answer).length) return OPEN
  const right = rightParts(question)
  return Object.keys(isOver ? right : answer).every((id) => answer[id] === right[id]) ? RIGHT : WRONG
}
