/** Removes every question bank from the phone, with all practice records kept for them. */
import { parseList } from '@/common/json'
import { forgetOwner, SYNC_TIME } from '@/common/owners'
import { paperKeys } from '@/common/paperStorage'
import { clearSession } from '@/common/session'
import { getLeftover, removeLeftover, removeLeftoverDatabase } from '@/platform/browserLeftovers'
import { removeFile } from '@/platform/files'
import { getStorage, removeStorage, setStorage } from '@/platform/storage'
import { $store } from '@/store'
import { WIPE_DUE } from './bankList'
import { stopInstalling } from './installBank'
import { forgetQuestionIds } from './questionIds'
import { forgetWordPack } from './wordPack'

const LEFTOVER_KEYS = 'question_bank_keys'

interface BankFiles {
  path?: string
  zipPath?: string
  savedPath?: string
}

/** The records of every bank: answers, collections, exam history and the rest. */
export async function clearAllStorageData(): Promise<void> {
  for (const key of paperKeys()) removeStorage(key)
  forgetOwner('records', [SYNC_TIME])
}

export function clearAllBankRecords(): void {
  for (const key of ['saved_question_banks', 'downloadedQuestionBanks', LEFTOVER_KEYS, 'selectContent']) {
    removeStorage(key)
  }
  forgetQuestionIds()
}

/** The bank files and their folder. What is already gone is no failure. */
export async function clearAppAllBanks(paths: string[]): Promise<void> {
  for (const path of [...paths, '_doc/questionBanks']) {
    await removeFile(path).catch((error) => console.log('not removed', path, String(error)))
  }
}

export function clearH5AllBanks(keys: string[]): void {
  removeLeftoverDatabase('QuestionBankDB')
  for (const key of [...keys, LEFTOVER_KEYS]) removeLeftover(key)
}

/** The bank list, the current bank and the files. The files go in the background. */
export function clearAllLocalQuestionBanksOnLogout(): void {
  stopInstalling()
  const saved: BankFiles[] = getStorage('saved_question_banks') || []
  const downloaded: BankFiles[] = getStorage('downloadedQuestionBanks') || []
  const paths = [...saved.map((bank) => bank.path), ...downloaded.map((bank) => bank.zipPath || bank.savedPath)]
  clearAllBankRecords()
  void clearAppAllBanks(paths.filter((path) => path).map(String))
  clearH5AllBanks(parseList(getLeftover(LEFTOVER_KEYS)))
}

/** Every row of both tables, the word pack's included. */
export function clearBankTables(): void {
  const { table, tableTwo } = $store.dbInfo
  $store.EXECUTESQL(`delete from ${table}`)
  $store.EXECUTESQL(`delete from ${tableTwo}`)
  forgetWordPack()
}

/** All of that together. */
export function clearAllBanks(): void {
  void clearAllStorageData()
  clearAllLocalQuestionBanksOnLogout()
  clearBankTables()
}

/** The full wipe, which also ends the session. */
export function clearAllDataOnUpdate(): void {
  clearSession()
  clearAllBanks()
}

/** Runs on the first page that asks, once for each installation. */
export function wipeOncePerInstall(wipe: () => void): void {
  if (!getStorage(WIPE_DUE)) setStorage(WIPE_DUE, '1')
  if (getStorage(WIPE_DUE) !== '1') return
  wipe()
  setStorage(WIPE_DUE, '0')
}
