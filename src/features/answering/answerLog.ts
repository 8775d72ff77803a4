/**
 * While the user practises, the phone keeps the answers one by one: writing a record of many thousand takes longer than
 * a tap may. The record itself is written when the screen is left. After an app that was killed before, the next start
 * enters them.
 */
import { paperKeys, paperStorage } from '@/common/paperStorage'
import { changeRecord, getCurrentDate, LOG, readRecord } from './marks'
import { applyAnswer, type GivenAnswer, type Writes } from './record'

type Entry = [given: GivenAnswer, writes: Writes, day: string]

export function recordAnswer(storage: paperStorage, given: GivenAnswer, writes: Writes): void {
  const entry: Entry = [given, writes, getCurrentDate()]
  storage.holdItem('offlineExamData', applyAnswer(readRecord(storage), ...entry))
  storage.setItem(LOG, [...storage.peekItem<Entry[]>(LOG, []), entry])
}

/** The screen is left: the record takes the place of the single answers. */
export function writeRecord(storage: paperStorage): void {
  if (storage.peekItem<Entry[]>(LOG, []).length) changeRecord(storage, (record) => record)
}

/** Enters what an earlier run of the app has left. */
export function enterLoggedAnswers(): void {
  for (const key of paperKeys().filter((key) => key.endsWith(`-${LOG}`))) {
    const storage = new paperStorage(Number.parseInt(key, 10))
    changeRecord(storage, (record) =>
      storage.peekItem<Entry[]>(LOG, []).reduce((changed, entry) => applyAnswer(changed, ...entry), record),
    )
  }
}
