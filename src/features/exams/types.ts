import type { QuestionSlot } from '@/components/jump-grid/slots'
import type { Answer, AnswerMap, PreparedQuestion } from '@/features/answering'
import type { QueryValues } from '@/platform/pageStack'
import type { QuestionRecord } from '@/store'

/** What an exam over a downloaded bank leaves behind while it runs; the last one stays for its review. */
export interface ExamAnswerSheet {
  /** In the bank's own letters, whatever order the options were shown in */
  userAnswers: AnswerMap
  /** Points by question */
  scores: Record<string, number>
  /** The wrong answers alone; of a composite question its wrong parts */
  errorQuestions: AnswerMap
  totalScore: number
  /** Each part of a composite question counts */
  answeredCount: number
  /** Seconds used */
  consumTime: number
  startTime: number
  endTime: number
  /** In the order of the paper, each once */
  allTextIds: (number | string)[]
}

export interface ExamResult {
  allTextIds: (number | string)[]
  userAnswers: AnswerMap
  score: number
  totalScore: number
  totalCount: number
  answeredCount: number
  /** A composite question counts once */
  errorCount: number
  usedTime: number
  examTime: string
  errorQuestionIds: string[]
  errorQuestions: AnswerMap
  questionScores: Record<string, number>
  /** The pass mark; null where the exam has none */
  customsScore: number | null
  /** The paper's full marks */
  total_score: number
}

/** One entry of a bank's `examHistory`. */
export interface ExamHistoryEntry extends ExamResult {
  /** The moment of the hand-in */
  id: number
  paperId: number
}

/** What the official examination of a bank asks for: a row of its `papers`. */
export interface PaperStandard {
  contents: number | string
  name: string
  qnum: number
  /** Minutes */
  duration: number
  customs_score: number
  total_score: number
  apply_object: string
}

/** A fixed set of questions of the bank, as its content brings it. */
export interface SprintPaper {
  title: string
  sub_title: string
  /** The part of the bank that its questions come from */
  content_id: number | string
  questions: (number | string)[]
}

export interface OpenedExam {
  /** In the order of the paper. A place is empty while the back end still has its question */
  questions: (QuestionRecord | undefined)[]
  /** What the grid tells of each */
  slots: Omit<QuestionSlot, 'status'>[]
  /** Given earlier, in the bank's letters */
  answers: AnswerMap
  /** Seconds: the whole time, and what is left of it */
  duration: number
  left: number
  /** The place to begin at */
  place?: number
  /** Goes on with an exam that was broken off: it waits, paused, for the user */
  resumed?: boolean
  /** Fetches the question of a place that is still empty, with its neighbours, by their places */
  load?: (place: number) => Promise<ReadonlyMap<number, QuestionRecord>>
}

/** Handed in before, though the reply was lost: only the next page is left, which is opened with this */
export interface HandedIn {
  result: QueryValues
}

/** Where the paper of an exam comes from, where its answers go, and who counts them. */
export interface AnswerStore {
  /** Nothing where there is no paper. Fails with the reason where there should be one */
  open(): Promise<OpenedExam | HandedIn | undefined>
  /** Keeps the whole answer of a question, in the bank's letters. A later one takes its place. */
  save(question: PreparedQuestion, answer: Answer, left: number): void
  /** The app may be killed from now on. */
  keepTime?(left: number): void
  /** For answers that are kept elsewhere: waits for them, and gives how many can't be saved. Fails without a network */
  unsaved?(): Promise<number>
  /** Gives what the next page is opened with; nothing where the paper was not counted. */
  handIn(left: number): Promise<QueryValues | undefined>
}
