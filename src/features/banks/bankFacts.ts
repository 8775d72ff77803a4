/** A bank and its practice records in, every count out. Ids are compared as texts: the records hold both forms. */
import type { QuestionBankData } from '@/store'
import type { PracticeRecords } from './types'

type Answers = Record<string, unknown>

const keysOf = (...maps: unknown[]): Set<string> =>
  new Set(maps.flatMap((map) => (typeof map === 'object' && map ? Object.keys(map as Answers) : [])))

const textsOf = (ids: unknown): string[] => (Array.isArray(ids) ? ids.map((id) => String(id).trim()) : [])

const present = (value: unknown) => value !== undefined && value !== null && value !== ''
const percent = (part: number, whole: number) => (whole > 0 ? (part / whole) * 100 : 0)

export interface PracticeFacts {
  undone: number
  done: number
  hidden: number
  /** Right answers against the whole bank, in per cent */
  accuracy: number
}

/** The figures of the sequential practice. Only its own wrong answers count against the accuracy. */
export function practiceFacts(total: number, record: Answers, hiddenIds: unknown): PracticeFacts {
  const answered = keysOf(record.answers)
  const wrong = keysOf(record.errorAnswer)
  const hidden = textsOf(hiddenIds)
  const hiddenAnswered = new Set(hidden.filter((id) => answered.has(id))).size
  const right = [...answered].filter((id) => !wrong.has(id)).length
  return {
    undone: Math.max(0, total - answered.size - (hidden.length - hiddenAnswered)),
    done: answered.size - hiddenAnswered,
    hidden: hidden.length,
    accuracy: percent(right, total),
  }
}

export interface Section {
  id: number
  name: string
  /** Stands before the name */
  n_name?: string
  qnum: number
  /** Its chapter */
  content: number
}

export interface Chapter {
  id: number
  name: string
  qnum: number
  sections: Section[]
  practicedNum: number
  /** In per cent with one decimal; 0 where nothing is practised */
  accuracy: string
}

/** The chapters of one bank, among those of the loaded content, in the back end's order. */
export function chaptersOf(
  bankId: string,
  { contents }: QuestionBankData['extra_data'],
): Pick<Chapter, 'id' | 'name' | 'qnum'>[] {
  return (contents ?? []).filter(
    (chapter: { parent1?: unknown } | null) => chapter && String(chapter.parent1 ?? '').trim() === bankId,
  )
}

/** The bank's chapters, with what the user has done in each. */
export function chapterFacts(bankId: string, bank: QuestionBankData, record: Answers): Chapter[] {
  const answered = keysOf(record.answers)
  const wrong = keysOf(record.errorAnswers)
  const counts = new Map<string, { practiced: number; wrong: number }>()
  for (const { id, contents } of bank.results[bankId] ?? []) {
    if (!present(id) || !present(contents)) continue
    const key = String(contents).trim()
    const count = counts.get(key) ?? { practiced: 0, wrong: 0 }
    if (answered.has(String(id))) count.practiced++
    if (wrong.has(String(id))) count.wrong++
    counts.set(key, count)
  }
  const { nodes = [] } = bank.extra_data
  return chaptersOf(bankId, bank.extra_data).map((chapter): Chapter => {
    const id = String(chapter.id).trim()
    const { practiced, wrong } = counts.get(id) ?? { practiced: 0, wrong: 0 }
    return {
      ...chapter,
      sections: nodes.filter((node: Section | null) => node && String(node.content).trim() === id),
      practicedNum: practiced,
      accuracy: practiced ? percent(Math.max(0, practiced - wrong), practiced).toFixed(1) : '0',
    }
  })
}

/** What a synchronisation would save, in the order in which it is shown. */
export function syncFacts(records: PracticeRecords) {
  const { offlineExamData: record } = records
  return {
    myerror: keysOf(record.errorAnswers, record.simplifyerrorAnswers).size,
    mycollect: records.collectedQuestionIds.length,
    myhidden: records.hiddenQuestionIds.length,
    mynote: records.noteQuestionIds.length,
    myexamdata: keysOf(record.answers, record.simplifyanswers).size,
    myexamhistory: records.examHistory.length,
    mysimulationerror: records.simulationErrorIds.length,
  }
}

/** How many questions of the sequential practice and of the selected sprint set are answered. */
export function answeredCounts(record: Answers) {
  return { answerNum: keysOf(record.answers).size, simplifyAnswerNum: keysOf(record.simplifyanswers).size }
}
