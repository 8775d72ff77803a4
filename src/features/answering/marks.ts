/** Hidden, collected and starred questions of a bank. Each change reads, changes and keeps in one step. */
import { dayText } from '@/common/dates'
import type { paperStorage } from '@/common/paperStorage'
import { readIds, readRecord } from '@/common/recordStorage'
import { hasId, listed, type Marked } from './record'
import { logChange } from './recordLog'

type Id = number | string

/** The phone's own calendar day. */
export const getCurrentDate = (): string => dayText(Date.now())

export const isMarked = (storage: paperStorage, list: Marked, id: Id): boolean => hasId(readIds(storage, list), id)

/** Puts a question on a list of the user's or takes it off, there and among today's. */
export function mark(storage: paperStorage, list: Marked, id: Id, on: boolean): void {
  const before = readIds(storage, list)
  const ids = listed(before, id, on)
  storage.setItem(list, ids)
  logChange(storage, 'markToday', list, id, on, getCurrentDate())
  // an answer given in the list goes with its question: collected again, it is to be practised anew
  if (list === 'collectedQuestionIds' && ids.length !== before.length) {
    logChange(storage, 'forgetAnswers', 'collectAnswers', [String(id)])
  }
}

export const starsOf = (storage: paperStorage, id: Id): number => readRecord(storage).questionStarMark?.[id] ?? 0

/** Four and five stars collect the question too, for some lists `alsoToday`; fewer take nothing back. */
export function setStars(storage: paperStorage, id: Id, stars: number, alsoToday: boolean): void {
  logChange(storage, 'putStars', id, stars)
  if (stars < 4) return
  if (alsoToday) mark(storage, 'collectedQuestionIds', id, true)
  else storage.setItem('collectedQuestionIds', listed(readIds(storage, 'collectedQuestionIds'), id, true))
}

/** The question is no longer one that a mock exam found wrong. */
export function forgetSimulationError(storage: paperStorage, id: Id): void {
  storage.setItem('simulationErrorIds', listed(readIds(storage, 'simulationErrorIds'), id, false))
}
