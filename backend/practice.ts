/** Practice records that the users save here, and find again on their next phone. */
import type { Account } from './accounts.ts'
import { type Routes, refused, signedIn } from './server.ts'

/** What is kept of a bank, and whether it is a list */
const fields = {
  offlineExamData: false,
  collectedQuestionIds: true,
  hiddenQuestionIds: true,
  examHistory: true,
  simulationErrorIds: true,
  noteQuestionIds: true,
  simplifyNum: false,
  noteStatistics: false,
}

type Records = Record<string, unknown>
/**
 * By account, then by bank. A bank's records hold only names listed in the fields above.
 */
const kept = new Map<Account, Map<string, Records>>()

/**
 * Null and arrays also have the type "object", so both are ruled out by hand.
 */
const isRecord = (value: unknown): value is Records =>
  typeof value === 'object' && value !== null && !Array.isArray(value)

/**
 * Works on a copy of the account's map and stores it only at the end, so one bad bank among
 * several leaves everything as it was. Banks that were not sent stay; a bank that was sent is
 * replaced whole, so a field missing from the new data is gone afterwards.
 */
function keep(account: Account, banks: Records) {
  const checked = new Map(kept.get(account))
  for (const [bank, data] of Object.entries(banks)) {
    if (!bank || !isRecord(data)) return refused('数据格式有误')
    // Unknown names are dropped without an error. Undefined counts as not sent, but null is kept
    // here and then refused below, being neither a list nor an object.
    const records = Object.entries(fields).filter(([name]) => data[name] !== undefined)
    const wrong = records.find(([name, isList]) => (isList ? !Array.isArray(data[name]) : !isRecord(data[name])))
    if (wrong) return refused(`数据格式有误：${wrong[0]}`)
    checked.set(bank, Object.fromEntries(records.map(([name]) => [name, data[name]])))
  }
  kept.set(account, checked)
  return { code: 0, msg: '同步成功' }
}

const lists = { wrong: ['errorAnswers', 'simplifyerrorAnswers'], collected: ['collectedQuestionIds'] }

/** The questions that the user's saved records of a bank hold as wrong or as collected. */
export function listed(account: Account, bank: string | undefined, list: keyof typeof lists): Set<string> {
  const records = kept.get(account)?.get(String(bank)) ?? {}
  // The offline data is spread last, so a list there replaces one of the same name outside it; the
  // two are not joined. Spreading undefined adds nothing.
  const all: Records = { ...records, ...(records.offlineExamData as Records) }
  return new Set(
    lists[list].flatMap((name) => {
      // Ids come either as a list or as the keys of an object, and leave as text: [7, '12'] gives
      // '7' and '12', and {12: 'B'} gives '12'.
      const ids = all[name] ?? {}
      return Array.isArray(ids) ? ids.map(String) : Object.keys(ids)
    }),
  )
}

/** Takes a question off that list, in whichever bank it stands. */
export function unlist(account: Account, question: string | undefined, list: keyof typeof lists): void {
  // Returns changed copies and leaves the given records alone. A name that holds neither a list
  // nor an object is passed over and keeps its value.
  const without = (records: Records): Records => {
    const changed = lists[list].flatMap((name) => {
      const ids = records[name]
      if (Array.isArray(ids)) return [[name, ids.filter((id) => String(id) !== question)]]
      return isRecord(ids) ? [[name, Object.fromEntries(Object.entries(ids).filter(([id]) => id !== question))]] : []
    })
    return { ...records, ...Object.fromEntries(changed) }
  }
  for (const [bank, records] of kept.get(account) ?? []) {
    const { offlineExamData } = records
    const answers = isRecord(offlineExamData) && { offlineExamData: without(offlineExamData) }
    // The cleaned offline data must come last, because the spread before it still carries the old
    // one. Where a bank has none, false is spread and adds nothing. Setting a key that is already
    // in the map does not make the loop visit it again.
    kept.get(account)?.set(bank, { ...without(records), ...answers })
  }
}

export const practice = (): Routes => ({
  'POST /services/api/function/sync_data/': signedIn(({ account, body }) =>
    body.contentsId ? keep(account, { [body.contentsId]: body.data }) : refused('缺少题库编号'),
  ),
  'POST /services/api/function/batch_sync_data/': signedIn(({ account, body }) =>
    isRecord(body.data) ? keep(account, body.data) : refused('数据格式有误'),
  ),
  'POST /services/api/function/get_sync_data/': signedIn(({ account, body }) => ({
    code: 0,
    data: kept.get(account)?.get(String(body.contentsId)),
  })),

  'GET /revarad-api/question/selectQuestionCollect/:question': signedIn(({ account, params }) => ({
    code: 200,
    data: [...(kept.get(account)?.values() ?? [])].some(({ collectedQuestionIds: ids }) =>
      (ids as unknown[] | undefined)?.map(String).includes(params.question ?? ''),
    ),
  })),
})
