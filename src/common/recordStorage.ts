/**
 * Where the practice record of a bank lies on the phone. While the user practises, single answers wait in a log beside
 * it, entered already in what is read here; so whoever changes the record writes it whole and ends the log in one step.
 * Done past this, an app that is killed would enter the same answers again.
 */
import { parseList } from './json'
import { paperKeys, paperStorage } from './paperStorage'
import type { OfflineExamData } from './practiceRecord'

/** The answers that the stored record does not hold yet */
export const LOG = 'givenAnswers'

/** The record itself: only `changeRecord` changes it. */
export function readRecord(storage: paperStorage): Readonly<OfflineExamData> {
  return storage.peekItem<OfflineExamData>('offlineExamData', {})
}

/** A list of questions. Earlier versions stored some as their JSON text. */
export function readIds(
  storage: paperStorage,
  list: 'hiddenQuestionIds' | 'collectedQuestionIds' | 'simulationErrorIds',
): (number | string)[] {
  return parseList<number | string>(storage.peekItem(list, [])).filter((id) => id !== '' && id !== null)
}

/** The change may alter the record that it is given. */
export function changeRecord(storage: paperStorage, change: (record: OfflineExamData) => OfflineExamData): void {
  storage.changeItem('offlineExamData', {}, change)
  storage.removeItem(LOG)
}

/** The banks in whose log answers are waiting */
export const loggedBanks = (): paperStorage[] =>
  paperKeys()
    .filter((key) => key.endsWith(`-${LOG}`))
    .map((key) => new paperStorage(Number.parseInt(key, 10)))

/** The record takes the place of the single answers. */
export function writeRecord(storage: paperStorage): void {
  if (storage.peekItem<unknown[]>(LOG, []).length) changeRecord(storage, (record) => record)
}
