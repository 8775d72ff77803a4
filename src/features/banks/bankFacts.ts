/** A bank and its practice records in, every count out. Ids are compared as texts: the records hold both forms. */
import { isWithdrawn } from '@/common/withdrawn'
import type { QuestionBankData } from '@/store'
import type { PracticeRecords, SelectedBank } from './types'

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

/**
 * The figures of the sequential practice, as many as its lists open. The records name more: questions of the other half
 * of a two-part bank, and those that an update took away. Only its own wrong answers count against the accuracy.
 */
export function practiceFacts(
  { contentsId, otherId }: Pick<SelectedBank, 'contentsId' | 'otherId'>,
  { results }: Pick<QuestionBankData, 'results'>,
  record: Answers,
  hiddenIds: unknown,
): PracticeFacts {
  const answered = keysOf(record.answers)
  const wrong = keysOf(record.errorAnswer)
  const hidden = new Set(textsOf(hiddenIds))
  const own = results[contentsId] ?? []
  const facts = { undone: 0, done: 0, right: 0 }
  for (const question of own) {
    const id = String(question.id)
    const isDone = answered.has(id)
    if (isDone && !wrong.has(id)) facts.right++
    if (hidden.has(id)) continue
    if (isDone) facts.done++
    else if (!isWithdrawn(question)) facts.undone++
  }
  const known = new Set([...own, ...((otherId && results[otherId]) || [])].map(({ id }) => String(id)))
  return {
    undone: facts.undone,
    done: facts.done,
    hidden: [...hidden].filter((id) => known.has(id)).length,
    accuracy: percent(facts.right, own.length),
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

/**
 * How many of the bank's questions are answered in the sequential practice and in the selected sprint set; where it isn't
 * known which it has, all that the record names.
 */
export function answeredCounts(record: Answers, questions?: readonly (number | string)[]) {
  const count = (answers: unknown) => {
    const answered = keysOf(answers)
    return questions ? questions.filter((id) => answered.has(String(id))).length : answered.size
  }
  return { answerNum: count(record.answers), simplifyAnswerNum: count(record.simplifyanswers) }
}
