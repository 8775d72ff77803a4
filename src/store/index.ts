/**
 * The central store: the loaded bank, the question-bank database, and lists that pages park here.
 * Its state changes only through the functions below.
 */
import { shallowReactive } from 'vue'
import * as database from '@/platform/database'
import { getStorage, setStorage } from '@/platform/storage'
import { type BankIds, bankKeys, joinContents, joinQuestions, type QuestionBankData } from './bankRows'

export type { QuestionBankData, QuestionRecord } from './bankRows'

const MIRROR = 'now-offline-bank-list'

const dbInfo = {
  name: 'questionBank',
  path: '_doc/questionBank.db',
  table: 'question_bank',
  tableTwo: 'question_translation',
  isOpen: false,
}

const columns = {
  [dbInfo.table]: 'id varchar(32) NOT NULL PRIMARY KEY, content TEXT, contentsId varchar(32)',
  [dbInfo.tableTwo]: 'id varchar(32) NOT NULL PRIMARY KEY, word TEXT, trans TEXT',
}
/** The statement that creates a table where it is missing */
export const createTable = (table: string) => `CREATE TABLE IF NOT EXISTS ${table} (${columns[table]})`

/** Shallow: a bank of several thousand questions must not be made reactive question by question. */
const state = shallowReactive({
  currentSelectedBank: undefined as QuestionBankData | undefined,
  localDataList: [] as unknown[],
  bannerLists: [] as unknown[],
})

/** The stored copy of the current bank, read at most once while the store holds none. */
let mirror: QuestionBankData | [] | undefined

const failed = (what: string) => (error: unknown) => {
  console.error(`database: ${what}`, error)
  return false
}

export const $store = {
  get dbInfo() {
    return dbInfo
  },
  /** The loaded bank; an empty list where none is. */
  get currentBankQuestions(): QuestionBankData | [] {
    if (state.currentSelectedBank) return state.currentSelectedBank
    mirror ??= getStorage<QuestionBankData | ''>(MIRROR) || []
    return mirror
  },
  get getLocalDataList() {
    return state.localDataList
  },
  get getBannerLists() {
    return state.bannerLists
  },

  SET_CURRENT_SELECTED_BANK(bank: QuestionBankData): void {
    setStorage(MIRROR, bank)
    state.currentSelectedBank = bank
    mirror = undefined
  },
  SET_LOCAL_DATA_LIST(list: unknown[]): void {
    state.localDataList = list
  },
  setBannerLists(list: unknown[]): void {
    state.bannerLists = list
  },

  IS_OPEN_DATABASE(): void {
    dbInfo.isOpen = database.isDatabaseOpen(dbInfo.name)
  },
  OPEN_DATABASE(): void {
    if (!dbInfo.isOpen) database.openDatabase(dbInfo.name).catch(failed('not opened'))
  },
  CLOSE_DATABASE(): void {
    if (dbInfo.isOpen) database.closeDatabase(dbInfo.name).catch(failed('not closed'))
  },
  /** Begins a transaction and ends it at once: left open, it would take in every later write, and lose them. */
  TRANSACTION_DATABASE(): void {
    database.execute(dbInfo.name).catch(failed('no transaction'))
  },

  /** Issues one statement and returns at once. Who waits for the answer learns whether it worked. */
  EXECUTESQL(sql: string, values?: database.Value[]): Promise<boolean> {
    return database.execute(dbInfo.name, { sql, values }).then(() => true, failed(sql.slice(0, 80)))
  },

  /** Creates whichever of the two tables is missing, before any statement that is issued later. */
  IS_HAVE_TABLE(): void {
    for (const table of Object.keys(columns)) $store.EXECUTESQL(createTable(table))
  },

  /** Reads a downloaded bank back from the database. */
  async SELECT_SQL_All(bank: Partial<BankIds> = {}): Promise<QuestionBankData> {
    const { parts, extraKey } = bankKeys(bank)
    const contents = async (key: string) => {
      if (!key) return []
      const sql = `SELECT content FROM ${dbInfo.table} WHERE contentsId = ? ORDER BY id`
      const rows = await database.select<{ content: string | null }>(dbInfo.name, sql, [key])
      return rows.map((row) => row.content ?? '')
    }
    const [extra, ...slices] = await Promise.all([extraKey, ...parts.map((part) => part.key)].map(contents))
    return {
      results: Object.fromEntries(parts.map((part, index) => [part.id, joinQuestions(slices[index] ?? [])])),
      extra_data: joinContents(extra ?? []),
    }
  },
}
