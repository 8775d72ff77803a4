/** Practice records of a bank on their way to the back end and back. */
import { sha256 } from '@noble/hashes/sha2.js'
import { type ApiResponse, done } from '@/common/ajax'
import { parseJson } from '@/common/json'
import { notesToUpload, restoreNotes } from '@/common/notes'
import { paperStorage } from '@/common/paperStorage'
import { mergeRecord } from '@/common/practiceRecord'
import { userId } from '@/common/session'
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

/** Earlier versions stored some lists as their JSON text. */
function inForm<T>(stored: unknown, empty: T): T {
  const value = parseJson<unknown>(stored, empty)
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

/** The same text for the same records, in whatever order the back end gives them, and without the empty ones. */
function textOf(value: unknown): string {
  if (typeof value !== 'object') return value === undefined ? '' : JSON.stringify(String(value))
  const entries = Object.entries(value ?? {}).map(([key, entry]) => `${key}:${textOf(entry)}`)
  const filled = entries.filter((entry) => !entry.endsWith(':'))
  return filled.length ? `{${filled.sort().join()}}` : ''
}

/** Empty for records without any content. */
function fingerprint(records: Partial<PracticeRecords>): string {
  const names = [...Object.keys(bankRecords), 'noteQuestionIds'] as (keyof PracticeRecords)[]
  const text = textOf(names.map((name) => records[name]))
  return text && sha256(new TextEncoder().encode(text)).slice(0, 8).join('.')
}

/** The fingerprints of what the back end may hold of this phone */
const SYNCED = 'syncedRecords'

/**
 * Takes up what the back end holds for a bank. What this phone has itself saved there or taken up before is no news:
 * the next upload replaces it, so that what was reset or removed here stays so. All else is another phone's work, or
 * what a broken download failed to bring, and is joined with the records here.
 */
export function storeRestored(contentsId: string, saved: Partial<PracticeRecords>): void {
  const storage = new paperStorage(contentsId)
  const print = fingerprint(saved)
  if (!print || storage.getItem<string[]>(SYNCED, []).includes(print)) return
  for (const [name, empty] of Object.entries(bankRecords)) {
    const other = saved[name as keyof typeof bankRecords]
    if (!other) continue
    const [own, theirs] = [storage.getItem(name), other].map((value) => inForm<unknown>(value, empty))
    storage.setItem(name, mergeRecord(name, own, theirs))
  }
  if (saved.noteQuestionIds?.length) restoreNotes(saved.noteQuestionIds)
  storage.setItem(SYNCED, [print])
}

/** Saves a bank's records. An upload counts as one that may have arrived until the back end's answer tells. */
export async function upload(
  banks: Record<string, PracticeRecords>,
  send: (banks: Record<string, PracticeRecords>) => Promise<ApiResponse>,
): Promise<ApiResponse> {
  const prints = Object.entries(banks).map(([id, records]) => [new paperStorage(id), fingerprint(records)] as const)
  for (const [storage, print] of prints) storage.setItem(SYNCED, [...storage.getItem<string[]>(SYNCED, []), print])
  const reply = await send(banks)
  if (done(reply)) for (const [storage, print] of prints) storage.setItem(SYNCED, [print])
  return reply
}

/** What the user uploaded for this bank; undefined when it can't be had, which the user is told. */
export async function getSyncedDataFromBackend(bank: BankName): Promise<Partial<PracticeRecords> | undefined> {
  const user = userId()
  try {
    const reply = await getSyncedRecords(bank)
    // they belong to nobody else who has signed in meanwhile
    if (user !== userId()) return undefined
    if (done(reply)) return reply.data ?? {}
    toast(reply.msg || '同步数据失败')
  } catch (error) {
    console.error(error)
    toast('同步数据失败')
  }
}
