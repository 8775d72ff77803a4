/** Practice records that the users save here, and find again on their next phone. */
import { type Account, whenDeleted } from '../shared/accounts.ts'
import { type Routes, refused, signedIn } from '../shared/server.ts'
import { stored } from '../shared/stored.ts'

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
interface SavedExam {
  id: number
  score: number
  examTime: string
  /** Seconds */
  usedTime: number
  errorCount: number
  /** Points by question, of those that were answered */
  questionScores: Record<string, number>
}
interface Saved {
  examHistory?: SavedExam[]
  offlineExamData?: Record<string, Records | undefined>
  collectedQuestionIds?: unknown[]
}
const kept = stored('practice', () => new Map<Account, Map<string, Saved>>())
whenDeleted((account) => kept.delete(account))

const isRecord = (value: unknown): value is Records =>
  typeof value === 'object' && value !== null && !Array.isArray(value)

function keep(account: Account, banks: Records) {
  const checked = new Map(kept.get(account))
  for (const [bank, data] of Object.entries(banks)) {
    if (!bank || !isRecord(data)) return refused('数据格式有误')
    const records = Object.entries(fields).filter(([name]) => data[name] !== undefined)
    const wrong = records.find(([name, isList]) => (isList ? !Array.isArray(data[name]) : !isRecord(data[name])))
    if (wrong) return refused(`数据格式有误：${wrong[0]}`)
    checked.set(bank, Object.fromEntries(records.map(([name]) => [name, data[name]])))
  }
  kept.set(account, checked)
  return { code: 0, msg: '同步成功' }
}

/** The mock exams of all banks that the user has saved, the latest first. */
export const savedExams = (account: Account) =>
  [...(kept.get(account)?.values() ?? [])].flatMap(({ examHistory = [] }) => examHistory).sort((a, b) => b.id - a.id)

/** The same of one bank. */
export const savedExamsOf = (account: Account, bank: string | undefined) =>
  kept.get(account)?.get(String(bank))?.examHistory ?? []

/** The best score of everybody who has saved mock exams of this bank. */
export const bestScores = (bank: string | undefined) =>
  [...kept.keys()].flatMap((account) => {
    const scores = savedExamsOf(account, bank).map(({ score }) => score)
    return scores.length ? [{ name: account.name, score: Math.max(...scores) }] : []
  })

type List = 'wrong' | 'collected'
const WRONG = ['errorAnswers', 'simplifyerrorAnswers']

/** The questions that the user's saved records of a bank hold as wrong or as collected. */
export function listed(account: Account, bank: string | undefined, list: List): Set<string> {
  const { offlineExamData, collectedQuestionIds = [] } = kept.get(account)?.get(String(bank)) ?? {}
  if (list === 'collected') return new Set(collectedQuestionIds.map(String))
  return new Set(WRONG.flatMap((name) => Object.keys(offlineExamData?.[name] ?? {})))
}

/** Puts a question on the user's collection of a bank. */
export function collect(account: Account, bank: string, question: string): void {
  const banks = kept.get(account) ?? new Map<string, Saved>()
  const { collectedQuestionIds = [], ...records } = banks.get(bank) ?? {}
  const others = collectedQuestionIds.filter((id) => String(id) !== question)
  kept.set(account, banks.set(bank, { ...records, collectedQuestionIds: [...others, Number(question)] }))
}

/** Takes a question off that list, in whichever bank it stands. */
export function unlist(account: Account, question: string | undefined, list: List): void {
  for (const records of kept.get(account)?.values() ?? []) {
    const { offlineExamData, collectedQuestionIds } = records
    if (list === 'collected')
      records.collectedQuestionIds = collectedQuestionIds?.filter((id) => String(id) !== question)
    else for (const name of WRONG) delete offlineExamData?.[name]?.[question ?? '']
  }
}

/** In whichever bank it stands. */
export const isCollected = (account: Account, question: string): boolean =>
  [...(kept.get(account)?.keys() ?? [])].some((bank) => listed(account, bank, 'collected').has(question))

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
    data: isCollected(account, params.question ?? ''),
  })),
})
