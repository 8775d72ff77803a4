import { $http } from '@/common/ajax'
import type { BankReply, BankSummary, PracticeRecords } from './types'

/** How every call names a bank. */
export interface BankName {
  contentsId: string
  rank: string
  /** The name cut by `subjectOf` */
  subject: string
}

/** `quiet`: the caller can do without, and a failure is not worth a word. */
export const getSummary = (bank: BankName, quiet = false) =>
  $http.post<{ data?: BankSummary }>('/services/api/function/get_subject_summary/', bank, { quiet })

export const getBank = (ids: string[], { rank, subject }: BankName) =>
  $http.post<BankReply>('/services/api/function/get_question_bank/', {
    ids,
    limit: 999999,
    offset: 0,
    need_extra: 1,
    rank,
    subject,
  })

export const getSyncedRecords = (bank: BankName) =>
  $http.post<{ data?: Partial<PracticeRecords> }>('/services/api/function/get_sync_data/', bank, { noToast: true })

/** When each bank was last changed, by its id. */
export const checkUpdates = (ids: number[]) =>
  $http.post<{ data?: Record<string, { update_time?: string; relations?: number[] }> }>(
    '/services/api/function/check_question_update/',
    { ids },
  )

export const getCatalogue = () => $http.get<{ data?: { content?: string } }>('/question/official')

/** The banks that the user worked on last, the latest first. */
export const getLastUsed = () => $http.get<{ data?: { contentsId: number }[] }>('/home/getLastUse')

export interface WordEntry {
  /** One word, or the text of a whole question */
  word?: string
  /** The translation as JSON text */
  trans?: string
}

export const getEnglishLibrary = () =>
  $http.post<{ data?: WordEntry[] }>('/services/api/function/get_english_library/', {})

/** For everybody, signed in or not. */
export const getBanner = (id: string) =>
  $http.get<{ results?: { html?: string }[] }>(
    '/services/api/banner_readonly/',
    { id },
    { noAuth: true, skip401: true },
  )

/** Uploads answer with their own texts: the pages tell the user. */
const upload = (path: string, data: unknown) => $http.post(path, data, { noToast: true })

export const uploadRecords = (bank: BankName, data: PracticeRecords) =>
  upload('/services/api/function/sync_data/', { data, ...bank })

export const uploadAllRecords = (data: Record<string, PracticeRecords & Omit<BankName, 'contentsId'>>) =>
  upload('/services/api/function/batch_sync_data/', { data })
