import { done } from '@/common/ajax'
import type { paperStorage } from '@/common/paperStorage'
import { changeRecord } from '@/common/recordStorage'
import { userId } from '@/common/session'
import type { Query } from '@/platform/pageStack'
import type { QuestionRecord } from '@/store'
import { clearAnswers, clearListAnswers } from './api'
import type { Run } from './runs'
import type { OfflineExamData } from './types'

/** Takes the answers to these questions out of the map that the list brings along. */
export function forgetAnswers(record: OfflineExamData, run: Run, ids: ReadonlySet<string>): OfflineExamData {
  if (!run.brings) return record
  for (const id of ids) delete record[run.brings]?.[id]
  if (run.brings !== 'answers') return record
  // earlier versions put the id of a composite question behind that of its part
  const correctQuestionIds = (record.correctQuestionIds ?? []).filter((id) => !ids.has(id.replace(/^.*-/, '')))
  return Object.assign(record, { correctQuestionIds, correctCount: correctQuestionIds.length })
}

/** Selections by count or by stars are parts of a list: what was answered in the rest of it stays. */
const isSelection = (type = '') => /^(count|collect_mark)_/.test(type)

/** A list that remembers its own answers forgets them all, those to questions that are hidden by now too. */
export function startOver(record: OfflineExamData, run: Run, type: string | undefined, ids: ReadonlySet<string>) {
  if (!run.writes.own || isSelection(type)) return forgetAnswers(record, run, ids)
  record[run.writes.own] = {}
  return record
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
  changeRecord(storage, (record) => startOver(record, run, type, ids))
  return true
}
