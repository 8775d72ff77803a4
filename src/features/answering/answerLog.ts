/**
 * While the user practises, the phone keeps the answers one by one: writing a record of many thousand takes longer than
 * a tap may. The record itself is written when the screen is left. After an app that was killed before, the next start
 * enters them.
 */
import type { paperStorage } from '@/common/paperStorage'
import { changeRecord, LOG, loggedBanks, readRecord } from '@/common/recordStorage'
import { getCurrentDate } from './marks'
import { applyAnswer, type GivenAnswer, type Writes } from './record'

type Entry = [given: GivenAnswer, writes: Writes, day: string]

export function recordAnswer(storage: paperStorage, given: GivenAnswer, writes: Writes): void {
  const entry: Entry = [given, writes, getCurrentDate()]
  storage.holdItem('offlineExamData', applyAnswer(readRecord(storage), ...entry))
  storage.setItem(LOG, [...storage.peekItem<Entry[]>(LOG, []), entry])
}

/** Enters what an earlier run of the app has left. */
export function enterLoggedAnswers(): void {
  for (const storage of loggedBanks()) {
    changeRecord(storage, (record) =>
      storage.peekItem<Entry[]>(LOG, []).reduce((changed, entry) => applyAnswer(changed, ...entry), record),
    )
  }
}
