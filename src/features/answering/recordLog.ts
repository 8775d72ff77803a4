/**
 * While the user practises, the phone keeps what changes one by one, answers, marks and what leaves a list: writing a
 * record of many thousand answers takes longer than a tap may. The record itself is written when the page is left. After
 * an app that was killed before, the next start enters them.
 */
import type { paperStorage } from '@/common/paperStorage'
import { changeRecord, LOG, loggedBanks, readRecord, writeRecord } from '@/common/recordStorage'
import { onPage } from '@/platform/page'
import { applyAnswer, forgetAnswers, forgetErrors, markToday, putStars } from './record'
import type { OfflineExamData } from './types'

/** Under the names that stand in phones' logs. After a kill they run again, so all that they go by is given to them. */
const changes = { applyAnswer, forgetAnswers, forgetErrors, markToday, putStars }

type Changes = typeof changes
type Given<Name extends keyof Changes> = Changes[Name] extends (
  record: OfflineExamData,
  ...given: infer Rest
) => unknown
  ? Rest
  : never
export type Entry = { [Name in keyof Changes]: [Name, ...Given<Name>] }[keyof Changes]

export function enter(record: OfflineExamData, entry: Entry | Given<'applyAnswer'>): OfflineExamData {
  // earlier versions kept nothing but answers, without a name
  const [name, ...given] = typeof entry[0] === 'string' ? (entry as Entry) : (['applyAnswer', ...entry] as Entry)
  return (changes[name] as (record: OfflineExamData, ...given: unknown[]) => OfflineExamData)(record, ...given)
}

/** Changes the record at once for all who read it. */
export function logChange(storage: paperStorage, ...entry: Entry): void {
  storage.holdItem('offlineExamData', enter(readRecord(storage), entry))
  storage.changeItem<Entry[]>(LOG, [], (log) => [...log, entry])
}

/** For every page on which the user changes a record. */
export function writeWhenLeft(storage: () => paperStorage | undefined): void {
  const write = () => {
    const changed = storage()
    if (changed) writeRecord(changed)
  }
  onPage('hide', write)
  onPage('unload', write)
}

/** Enters what an earlier run of the app has left. */
export function enterLoggedChanges(): void {
  for (const storage of loggedBanks()) {
    changeRecord(storage, (record) => storage.peekItem<Entry[]>(LOG, []).reduce(enter, record))
  }
}
