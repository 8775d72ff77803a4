/** Hidden, collected and starred questions of a bank. Each change reads, changes and writes in one step. */
import { formatDate } from '@/common/dates'
import type { paperStorage } from '@/common/paperStorage'
import { changeRecord, readIds, readRecord } from '@/common/recordStorage'

type Id = number | string
type Marked = 'hiddenQuestionIds' | 'collectedQuestionIds'

const dailyLists = { hiddenQuestionIds: 'dailyHiddenQuestions', collectedQuestionIds: 'dailyCollectQuestions' } as const

/** The phone's own calendar day. */
export const getCurrentDate = (): string => formatDate(Date.now(), false, true, false, false)

export const idSet = (ids: readonly Id[] = []): Set<string> => new Set(ids.map((id) => String(id).trim()))

const without = (ids: readonly Id[] = [], id: Id) => ids.filter((other) => String(other) !== String(id))
const withId = (ids: readonly Id[] = [], id: Id) => (idSet(ids).has(String(id)) ? [...ids] : [...ids, id])

export const isMarked = (storage: paperStorage, list: Marked, id: Id): boolean =>
  idSet(readIds(storage, list)).has(String(id))

/** Puts a question on a list of the user's or takes it off, there and among today's. */
export function mark(storage: paperStorage, list: Marked, id: Id, on: boolean): void {
  const change = on ? withId : without
  const before = readIds(storage, list)
  const ids = change(before, id)
  storage.setItem(list, ids)
  const daily = dailyLists[list]
  const today = getCurrentDate()
  changeRecord(storage, (record) => {
    // an answer given in the list goes with its question: collected again, it is to be practised anew
    if (list === 'collectedQuestionIds' && ids.length !== before.length) delete record.collectAnswers?.[id]
    return { ...record, [daily]: { ...record[daily], [today]: change(record[daily]?.[today], id) } }
  })
}

export const starsOf = (storage: paperStorage, id: Id): number => readRecord(storage).questionStarMark?.[id] ?? 0

/** Four and five stars collect the question too, for some lists `alsoToday`; fewer take nothing back. */
export function setStars(storage: paperStorage, id: Id, stars: number, alsoToday: boolean): void {
  changeRecord(storage, (record) => ({ ...record, questionStarMark: { ...record.questionStarMark, [id]: stars } }))
  if (stars < 4) return
  if (alsoToday) mark(storage, 'collectedQuestionIds', id, true)
  else storage.setItem('collectedQuestionIds', withId(readIds(storage, 'collectedQuestionIds'), id))
}

/** The question is no longer one that a mock exam found wrong. */
export function forgetSimulationError(storage: paperStorage, id: Id): void {
  storage.setItem('simulationErrorIds', without(readIds(storage, 'simulationErrorIds'), id))
}
