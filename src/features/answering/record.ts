/**
 * Judging, and what an answer changes in a bank's practice record. The record itself is changed and given back: a copy
 * of many thousand answers takes longer than a tap may.
 */
import { parseParts } from '@/common/json'
import { MOST_ERRORS_COUNTED } from '@/common/practiceRecord'
import type { QuestionRecord } from '@/store'
import type { Answer, AnswerMap, OfflineExamData, OwnAnswers } from './types'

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

function putAnswer(map: AnswerMap, { questionId, subId, letter }: GivenAnswer): void {
  const earlier = map[questionId]
  map[questionId] = subId === undefined ? letter : { ...(typeof earlier === 'object' ? earlier : {}), [subId]: letter }
}

/** Takes an answer out again; of a composite question only the part. */
function dropAnswer(map: AnswerMap = {}, { questionId, subId }: GivenAnswer): void {
  const earlier = map[questionId]
  if (subId === undefined || typeof earlier !== 'object') delete map[questionId]
  else {
    const { [subId]: _gone, ...parts } = earlier
    map[questionId] = parts
  }
}

export function applyAnswer(
  record: OfflineExamData,
  given: GivenAnswer,
  writes: Writes,
  today: string,
): OfflineExamData {
  const { questionId, subId, right, position, total } = given
  record.given ??= {}
  const counts = record.given
  const count = (name: number | string) => {
    counts[name] = (counts[name] ?? 0) + 1
  }
  const add = (name: MapName) => {
    record[name] ??= {}
    putAnswer(record[name], given)
    count(name)
  }

  // off the wrong ones, or wrong again: there it is to be practised anew
  if (right ? writes.forgives : writes.own !== 'myErrorAnswers') dropAnswer(record.myErrorAnswers, given)

  if (writes.bank) add('answers')
  if (writes.filtered) add('simplifyanswers')
  if (writes.own) add(writes.own)

  const daily = record.dailyErrors?.[today] ?? {}
  record.dailyErrors = { [today]: daily }
  if (right) {
    if (writes.forgives) {
      dropAnswer(record.errorAnswers, given)
      if (writes.ordered) dropAnswer(record.errorAnswer, given)
      dropAnswer(daily, given)
      record.correctQuestionIds ??= []
      const answered = String(subId ?? questionId)
      if (!record.correctQuestionIds.includes(answered)) record.correctQuestionIds.push(answered)
      record.correctCount = record.correctQuestionIds.length
    }
  } else {
    if (writes.bank) add('errorAnswers')
    if (writes.ordered) add('errorAnswer')
    if (writes.filtered) add('simplifyerrorAnswers')
    putAnswer(daily, given)
    count(questionId)
    record.errorCounts ??= {}
    record.errorCounts[questionId] = Math.min(MOST_ERRORS_COUNTED, (record.errorCounts[questionId] ?? 0) + 1)
  }

  record.progress = { ...record.progress, currIndex: position }
  if (writes.filtered) Object.assign(record.progress, { simplifycurrIndex: position, totalNum: total })
  return record
}

/** The question is no longer a wrong one; that it was answered stays. */
export function forgetErrors(record: OfflineExamData, id: number | string, today: string): OfflineExamData {
  const { errorAnswers, simplifyerrorAnswers, errorCounts, dailyErrors, myErrorAnswers } = record
  for (const map of [errorAnswers, simplifyerrorAnswers, errorCounts, dailyErrors?.[today], myErrorAnswers]) {
    delete map?.[id]
  }
  return record
}

/** Takes the answers to these questions out of one of the maps. */
export function forgetAnswers(record: OfflineExamData, map: MapName, ids: readonly string[]): OfflineExamData {
  for (const id of ids) delete record[map]?.[id]
  if (map !== 'answers') return record
  const gone = new Set(ids)
  // earlier versions put the id of a composite question behind that of its part
  const correctQuestionIds = (record.correctQuestionIds ?? []).filter((id) => !gone.has(id.replace(/^.*-/, '')))
  return Object.assign(record, { correctQuestionIds, correctCount: correctQuestionIds.length })
}

type Id = number | string
export const idSet = (ids: readonly Id[] = []): Set<string> => new Set(ids.map((id) => String(id).trim()))
export const hasId = (ids: readonly Id[], id: Id): boolean => ids.some((other) => String(other).trim() === String(id))

/** Puts a question on a list or takes it off. */
export function listed(ids: readonly Id[] = [], id: Id, on: boolean): Id[] {
  if (!on) return ids.filter((other) => String(other) !== String(id))
  return hasId(ids, id) ? [...ids] : [...ids, id]
}

/** The lists of the user's that are also kept by day */
export type Marked = 'hiddenQuestionIds' | 'collectedQuestionIds'
const dailyLists = { hiddenQuestionIds: 'dailyHiddenQuestions', collectedQuestionIds: 'dailyCollectQuestions' } as const

export function markToday(record: OfflineExamData, list: Marked, id: Id, on: boolean, today: string): OfflineExamData {
  const daily = dailyLists[list]
  record[daily] = { ...record[daily], [today]: listed(record[daily]?.[today], id, on) }
  return record
}

export function putStars(record: OfflineExamData, id: Id, stars: number): OfflineExamData {
  record.questionStarMark ??= {}
  record.questionStarMark[id] = stars
  return record
}

export const RIGHT = 1
export const WRONG = 0
export const OPEN = 3

/** The right letters of a composite question's parts, by their ids. */
function rightParts({ rightkey, children }: QuestionRecord): Record<string, string> {
  const lists = [rightkey, children].map(parseParts<{ id: number; rightkey: string }>)
  const pairs = lists.find((list) => list.length) ?? []
  return Object.fromEntries(pairs.map((part) => [part.id, part.rightkey]))
}

/**
 * How a question stands in the jump grid. A composite is wrong as soon as one of its parts is; where it `isOver`,
 * as after an exam, a part without an answer is wrong too.
 */
export function statusOf(question: QuestionRecord, answer: Answer | undefined, isOver = false): number {
  if (!answer) return OPEN
  if (typeof answer === 'string') return answer === question.rightkey ? RIGHT : WRONG
  if (!Object.keys(answer).length) return OPEN
  const right = rightParts(question)
  return Object.keys(isOver ? right : answer).every((id) => answer[id] === right[id]) ? RIGHT : WRONG
}
