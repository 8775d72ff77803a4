/**
 * The central store: the loaded bank, the question-bank database, and lists that pages park here.
 * Its state changes only through the functions below.
 */
import { shallowReactive } from 'vue'
import * as database from '@/platform/database'
import { hasStorage, keepStorage, peekStorage, readRest, setStorage } from '@/platform/storage'
import {
  type BankIds,
  bankGroup,
  bankRows,
  joinContents,
  joinQuestions,
  type QuestionBankData,
  rowKeys,
} from './bankRows'

export { type BankIds, bankGroup, otherIdOf, type QuestionBankData, type QuestionRecord, relationsOf } from './bankRows'

/** The key of the loaded bank: megabytes, which are read behind the start */
export const MIRROR = 'now-offline-bank-list'
/** What the bank holds besides its questions, again by itself: a start needs no more, and would read megabytes for it */
const EXTRA = 'now-offline-bank-extra'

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
const indexes = { [dbInfo.table]: 'contentsId', [dbInfo.tableTwo]: 'word' }

/** The statement that creates a table where it is missing */
export const createTable = (table: string) => `CREATE TABLE IF NOT EXISTS ${table} (${columns[table]})`
const schema = Object.keys(columns).flatMap((table) => [
  createTable(table),
  `CREATE INDEX IF NOT EXISTS ${table}_key ON ${table} (${indexes[table]})`,
])

/** Shallow: a bank of several thousand questions must not be made reactive question by question. */
const state = shallowReactive({
  currentSelectedBank: undefined as QuestionBankData | undefined,
  localDataList: [] as unknown[],
  bannerLists: [] as unknown[],
})

const failed = (what: string) => (error: unknown) => {
  console.error(`database: ${what}`, error)
  return false
}

function deletion(group: string[]): database.Statement {
  const { extra, parts } = rowKeys(group)
  return {
    sql: `DELETE FROM ${dbInfo.table} WHERE contentsId = ?`,
    rows: [extra, ...parts.map(({ key }) => key)].map((key) => [key]),
  }
}

export const $store = {
  get dbInfo() {
    return dbInfo
  },
  /** The loaded bank; an empty list where none is. */
  get currentBankQuestions(): QuestionBankData | [] {
    return state.currentSelectedBank ?? (peekStorage<QuestionBankData>(MIRROR) || [])
  },
  /** Chapters, papers and lists of the loaded bank; undefined where none is. */
  get currentBankExtra(): QuestionBankData['extra_data'] | undefined {
    // earlier versions kept the whole bank alone
    const bank = state.currentSelectedBank ?? (hasStorage(EXTRA) ? undefined : peekStorage<QuestionBankData>(MIRROR))
    return bank ? bank.extra_data : peekStorage(EXTRA)
  },
  /** Awaited before a page may ask for the loaded bank. */
  readBank: readRest,
  get getLocalDataList() {
    return state.localDataList
  },
  get getBannerLists() {
    return state.bannerLists
  },

  SET_CURRENT_SELECTED_BANK(bank: QuestionBankData): void {
    setStorage(EXTRA, bank.extra_data)
    keepStorage(MIRROR, bank)
    state.currentSelectedBank = bank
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
    if (!dbInfo.isOpen) database.openDatabase(dbInfo.name, schema).catch(failed('not opened'))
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
    for (const sql of schema) $store.EXECUTESQL(sql)
  },

  /**
   * Puts a bank's rows in place of those that it had: all of them or none. Fails when one can't be written.
   * Gives the number of characters that they hold.
   */
  async writeBankRows(group: string[], bank: QuestionBankData): Promise<number> {
    const rows = bankRows(group, bank).map((row) => [Date.now(), row.content, row.contentsId])
    // ids keep the order of writing, whatever the phone's clock says
    const sql = `INSERT INTO ${dbInfo.table} (id, content, contentsId)
      SELECT CAST(max(?, ifnull(max(id), 0) + 1) AS TEXT), ?, ? FROM ${dbInfo.table}`
    // the table is missing where the database could not be opened when the app came to the foreground
    await database.execute(dbInfo.name, { sql: createTable(dbInfo.table) }, deletion(group), { sql, rows })
    return rows.reduce((sum, [, content]) => sum + String(content).length, 0)
  },

  /** Those of these banks that have no rows: their content was lost with the database. */
  async banksWithoutRows<Bank extends BankIds>(banks: Bank[]): Promise<Bank[]> {
    const sql = `SELECT DISTINCT contentsId AS key FROM ${dbInfo.table}`
    const keys = (await database.select<{ key: string }>(dbInfo.name, sql)).map(({ key }) => key)
    return banks.filter((bank) => !keys.includes(rowKeys(bankGroup(bank)).extra))
  },

  /** Removes every row of a bank. */
  async needDel(group: string[]): Promise<void> {
    await database.execute(dbInfo.name, deletion(group))
  },

  /** Puts these words in place of those that the word pack had: all of them or none. Tells which share of them is in. */
  async writeWords(words: { word?: string; trans?: string }[], onWritten = (_share: number) => {}): Promise<void> {
    const table = dbInfo.tableTwo
    const rows = words.map(({ word, trans }, index) => [String(index), word ?? '', trans ?? ''])
    const sql = `INSERT INTO ${table} (id, word, trans) VALUES (?, ?, ?)`
    const before = [{ sql: createTable(table) }, { sql: `DELETE FROM ${table}` }]
    await database.executeTelling(dbInfo.name, onWritten, ...before, { sql, rows })
  },

  /** What the word pack has under exactly this word, or text of a whole question; undefined where it has nothing. */
  async readWord(word: string): Promise<string | undefined> {
    const sql = `SELECT trans FROM ${dbInfo.tableTwo} WHERE word = ? ORDER BY id LIMIT 1`
    const [row] = await database.select<{ trans: string }>(dbInfo.name, sql, [word])
    return row?.trans
  },

  /** Reads a downloaded bank back from the database. */
  async SELECT_SQL_All(bank: BankIds): Promise<QuestionBankData> {
    const keys = rowKeys(bankGroup(bank))
    const contents = async (key: string) => {
      const sql = `SELECT content FROM ${dbInfo.table} WHERE contentsId = ? ORDER BY id`
      const rows = await database.select<{ content: string | null }>(dbInfo.name, sql, [key])
      return rows.map((row) => row.content ?? '')
    }
    const [extra, ...slices] = await Promise.all([keys.extra, ...keys.parts.map(({ key }) => key)].map(contents))
    return {
      results: Object.fromEntries(keys.parts.map(({ id }, index) => [id, joinQuestions(slices[index] ?? [])])),
      extra_data: joinContents(extra ?? []),
    }
  },
}
