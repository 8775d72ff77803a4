/** The list of downloaded banks and the current bank. Every change reads, changes and writes in one step. */
import { paperStorage } from '@/common/paperStorage'
import { readRecord } from '@/common/recordStorage'
import { DatabaseClosedError } from '@/platform/database'
import { drawn } from '@/platform/device'
import { getStorage, removeStorage, setStorage } from '@/platform/storage'
import { $store, otherIdOf, type QuestionBankData } from '@/store'
import { answeredCounts } from './bankFacts'
import { keepQuestionIds, questionIds } from './questionIds'
import { splitTitle } from './titles'
import type { BankRecord, SelectedBank } from './types'

const LIST = 'downloadedQuestionBanks'
const CURRENT = 'selectContent'
/** "0" once nothing of an earlier version is left to be wiped */
export const WIPE_DUE = 'needClearDataOnLogin'

/** No further bank fits on the phone's shelf. */
export const MOST_BANKS = 10

export const getSavedBanks = (): BankRecord[] => getStorage(LIST) || []

export const isSameBank = (bank: { contentsId?: number | string } | undefined, id: number | string): boolean =>
  bank?.contentsId !== undefined && String(bank.contentsId) === String(id)

export const findBank = (id: number | string) => getSavedBanks().find((bank) => isSameBank(bank, id))

/** Puts a bank's record in the place of its former one, else at the end. */
export function saveBank(record: BankRecord): void {
  const banks = getSavedBanks()
  const at = banks.findIndex((bank) => isSameBank(bank, record.contentsId))
  banks.splice(at < 0 ? banks.length : at, 1, record)
  setStorage(LIST, banks)
  // who came by a link has passed neither page that wipes: the next one would take this bank
  setStorage(WIPE_DUE, '0')
}

export function cleanGlobalLists(id: number | string): void {
  setStorage(
    LIST,
    getSavedBanks().filter((bank) => !isSameBank(bank, id)),
  )
}

export const getSelectedBank = (): SelectedBank | undefined => getStorage(CURRENT) || undefined

export const isSelected = (id: number | string): boolean => isSameBank(getSelectedBank(), id)

export const forgetSelectedBank = (): void => removeStorage(CURRENT)

/** Counts the answers in every bank anew: the user has practised since, or another one has signed in. */
export function countProgress(): void {
  const banks = getSavedBanks().map((bank) => {
    const counts = answeredCounts(readRecord(new paperStorage(bank.contentsId)), questionIds(bank.contentsId))
    return { ...bank, ...counts, progress: counts.answerNum || counts.simplifyAnswerNum }
  })
  if (banks.length) setStorage(LIST, banks)
}

/** Share of the bank's questions that are answered, in whole per cent. */
export function calculateProgress({ answerNum, simplifyAnswerNum, qnum }: BankRecord): number {
  const answered = answerNum || simplifyAnswerNum || 0
  return qnum ? Math.min(100, Math.round((answered * 100) / qnum)) : 0
}

/** A bank as its pages show it, and as `selectContent` holds the current one. */
export function describeBank(bank: BankRecord): SelectedBank {
  const { rank, name } = splitTitle(bank.title)
  return {
    ...bank,
    titlePrefix: rank,
    titleSuffix: name,
    currentProgress: calculateProgress(bank),
    otherId: otherIdOf(bank),
  }
}

/** The phone has lost a bank's content: it is offered again, and the user's records for it stay. */
function offerAgain(id: string): void {
  const bank = findBank(id)
  if (bank) saveBank({ ...bank, incomplete: true })
}

export async function offerLostBanks(): Promise<void> {
  for (const { contentsId } of await $store.banksWithoutRows(getSavedBanks())) offerAgain(contentsId)
}

async function readBank(bank: BankRecord): Promise<QuestionBankData> {
  try {
    const content = await $store.SELECT_SQL_All(bank)
    if (bank.qnum && !content.results[bank.contentsId]?.length) throw new Error(`题库没有试题：${bank.contentsId}`)
    return content
  } catch (error) {
    if (!(error instanceof DatabaseClosedError)) offerAgain(bank.contentsId)
    throw error
  }
}

/**
 * Reads a bank back from the database and makes it the one that the whole app works on. Once it is read nothing can fail
 * any more: `onRead` may say so, before a large bank's copy holds the screen up.
 */
export async function selectBank(bank: BankRecord, onRead?: () => void): Promise<void> {
  const content = await readBank(bank)
  if (onRead && findBank(bank.contentsId)) {
    onRead()
    await drawn()
  }
  // while it was read, an update may have renewed its record, or the user deleted it
  const saved = findBank(bank.contentsId)
  if (!saved) throw new Error(`题库已被删除：${bank.contentsId}`)
  const current = describeBank(saved)
  $store.SET_CURRENT_SELECTED_BANK(content)
  keepQuestionIds(content)
  setStorage(CURRENT, current)
  setStorage('selectTitleRank', current.titlePrefix)
  setStorage('selectTitleName', current.titleSuffix)
}
