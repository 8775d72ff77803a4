import type { LocalNote, NoteStatistics } from '@/common/notes'
import type { QuestionBankData } from '@/store'

/** One downloaded bank, an entry of the list `downloadedQuestionBanks`. */
export interface BankRecord {
  /** The time of the first download in milliseconds */
  id: number
  /** Rank and name, joined by a hyphen */
  title: string
  contentsId: string
  relations: string[]
  content: string
  /** "3.00 MB" */
  size: string
  /** 2024/5/6 15:04:05 */
  downloadTime: string
  /** The point in time at which it was asked for, whatever the ship's clocks show; earlier versions kept none */
  downloadedAt?: number
  qnum: number
  count: number
  hasImages: boolean
  /** Picture file name to its local path */
  imageMap: Record<string, string>
  platform: string
  /** Pictures or saved records did not arrive: its update is offered, and asks for them again */
  incomplete?: true
  /** Kept by the bank list for the current bank */
  progress?: number
  answerNum?: number
  simplifyAnswerNum?: number
}

/** The current bank, as `selectContent` holds it. */
export interface SelectedBank extends BankRecord {
  titlePrefix: string
  titleSuffix: string
  currentProgress: number
  /** The other half of a two-part bank, or empty */
  otherId: number | ''
}

/** What the back end tells of a bank before it is downloaded. Any of it may be missing. */
export interface BankSummary {
  contents?: { id: number; name: string; contents_describe: string; qnum: number }
  chapter_count?: number
  sprint_count?: number
  simplify_500?: number
}

export interface BankReply {
  data?: QuestionBankData
  message?: string
}

/** The practice records of one bank, as they travel between phone and back end. */
export interface PracticeRecords {
  offlineExamData: Record<string, unknown>
  collectedQuestionIds: (number | string)[]
  hiddenQuestionIds: (number | string)[]
  examHistory: unknown[]
  simulationErrorIds: (number | string)[]
  noteQuestionIds: LocalNote[]
  simplifyNum: Record<string, unknown>
  noteStatistics: NoteStatistics
}
