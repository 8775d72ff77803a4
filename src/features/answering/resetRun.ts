import { done } from '@/common/ajax'
import type { paperStorage } from '@/common/paperStorage'
import { changeRecord } from '@/common/recordStorage'
import { userId } from '@/common/session'
import type { Query } from '@/platform/pageStack'
import type { QuestionRecord } from '@/store'
import { clearAnswers, clearListAnswers } from './api'
import { forgetAnswers } from './record'
import type { Run } from './runs'
import type { OfflineExamData } from './types'

/** Selections by count or by stars are parts of a list: what was answered in the rest of it stays. */
const isSelection = (type = '') => /^(count|collect_mark)_/.test(type)

/** A list that remembers its own answers forgets them all, those to questions that are hidden by now too. */
export function startOver(record: OfflineExamData, run: Run, type: string | undefined, ids: string[]) {
  if (!run.writes.own || isSelection(type)) return run.brings ? forgetAnswers(record, run.brings, ids) : record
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
  const ids = questions.map((question) => String(question?.id))
  changeRecord(storage, (record) => startOver(record, run, type, ids))
  return true
}
