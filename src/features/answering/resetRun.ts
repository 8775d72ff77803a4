import { done } from '@/common/ajax'
import type { paperStorage } from '@/common/paperStorage'
import { userId } from '@/common/session'
import type { Query } from '@/platform/pageStack'
import type { QuestionRecord } from '@/store'
import { clearAnswers, clearListAnswers } from './api'
import { changeRecord } from './marks'
import type { Run } from './runs'
import type { AnswerMap, OfflineExamData } from './types'

/** Takes the answers to these questions out of the map that the list brings along. */
export function forgetAnswers(record: OfflineExamData, run: Run, ids: ReadonlySet<string>): OfflineExamData {
  if (!run.brings) return record
  const kept = (map: AnswerMap = {}) => Object.fromEntries(Object.entries(map).filter(([id]) => !ids.has(id)))
  const next = { ...record, [run.brings]: kept(record[run.brings]) }
  if (run.brings !== 'answers') return next
  // the parts of a composite question carry its id behind a hyphen
  const correctQuestionIds = (record.correctQuestionIds ?? []).filter((id) => !ids.has(id.replace(/^.*-/, '')))
  return { ...next, correctQuestionIds, correctCount: correctQuestionIds.length }
}

/**
 * Wrong answers, their counts and the bank's done questions stay, unless the list itself is made of them.
 * False where the back end refuses, which the client has told of; nothing is cleared then.
 */
export async function resetRun(
  run: Run,
  { id = '', type }: Query,
  storage: paperStorage,
  questions: (QuestionRecord | undefined)[],
): Promise<boolean> {
  const isKept = (run.clearsBackEnd || type === 'test_total') && userId() !== ''
  if (isKept && run.rule === 'relation' && !done(await clearListAnswers('relation', id))) return false
  if (isKept && !done(await clearAnswers(Number(id)))) return false
  const ids = new Set(questions.map((question) => String(question?.id)))
  changeRecord(storage, (record) => forgetAnswers(record, run, ids))
  return true
}
