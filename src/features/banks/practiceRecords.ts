/** Practice records of a bank on their way to the back end and back. */
import { done } from '@/common/ajax'
import { notesToUpload, restoreNotes } from '@/common/notes'
import { paperStorage } from '@/common/paperStorage'
import { hasStorage } from '@/platform/storage'
import { toast } from '@/platform/toast'
import { type BankName, getSyncedRecords } from './api'
import type { PracticeRecords } from './types'

/** The records that belong to one bank, with what a missing one counts as. The notes exist once for all banks. */
const bankRecords = {
  offlineExamData: {},
  collectedQuestionIds: [],
  examHistory: [],
  hiddenQuestionIds: [],
  simulationErrorIds: [],
  simplifyNum: {},
} satisfies Partial<PracticeRecords>

const isList = Array.isArray
const isRecord = (value: unknown) => typeof value === 'object' && value !== null && !isList(value)

function inForm<T>(value: unknown, empty: T): T {
  return (isList(empty) ? isList(value) : isRecord(value)) ? (value as T) : empty
}

/** What is uploaded for a bank: its records and the notes. A missing or damaged one goes as empty. */
export function recordsOf(contentsId: string): PracticeRecords {
  const storage = new paperStorage(contentsId)
  const entries = Object.entries(bankRecords).map(([name, empty]) => [name, inForm(storage.getItem(name), empty)])
  return {
    ...Object.fromEntries(entries),
    ...notesToUpload(),
  }
}

/** Writes what the phone lacks; nothing that the user has done here since is replaced. */
export function storeRestored(contentsId: string, restored: Partial<PracticeRecords>): void {
  const storage = new paperStorage(contentsId)
  for (const name of Object.keys(bankRecords) as (keyof typeof bankRecords)[]) {
    const value = restored[name]
    if (value !== undefined && !hasStorage(storage.getStorageKey(name))) storage.setItem(name, value)
  }
  if (restored.noteQuestionIds?.length) restoreNotes(restored.noteQuestionIds)
}

/** What the user uploaded for this bank; undefined when it can't be had, which the user is told. */
export async function getSyncedDataFromBackend(bank: BankName): Promise<Partial<PracticeRecords> | undefined> {
  try {
    const reply = await getSyncedRecords(bank)
    if (done(reply)) return reply.data ?? {}
    toast(reply.msg || '同步数据失败')
  } catch (error) {
    console.error(error)
    toast('同步数据失败')
  }
}
