/** The practice record of one bank, and how those of two phones become one. Records in, records out. */

/** A letter, or for a composite question the letters of its sub-questions by their ids. */
export type Answer = string | Record<string, string>
export type AnswerMap = Record<string, Answer>

/** Question ids by local day, "YYYY-MM-DD". */
type DailyIds = Record<string, (number | string)[]>

/** The lists that remember the answers given in them. */
export type OwnAnswers =
  'randomAnswer' | 'newqueAnswers' | 'highqueAnswers' | 'tupianAnswers' | 'collectAnswers' | 'myErrorAnswers'

/** As the phone stores it. Any field may be missing. */
export interface OfflineExamData extends Partial<Record<OwnAnswers, AnswerMap>> {
  answers?: AnswerMap
  errorAnswers?: AnswerMap
  /** Wrong answers of the ordered practice alone */
  errorAnswer?: AnswerMap
  /** Of the lists filtered on the phone */
  simplifyanswers?: AnswerMap
  simplifyerrorAnswers?: AnswerMap
  /** How often a question was answered wrong, at most 5 */
  errorCounts?: Record<string, number>
  /** Today's wrong answers; earlier days go with the next answer */
  dailyErrors?: Record<string, AnswerMap>
  dailyCollectQuestions?: DailyIds
  dailyHiddenQuestions?: DailyIds
  /** The user's own difficulty marks, 1 to 5 */
  questionStarMark?: Record<string, number>
  correctQuestionIds?: string[]
  correctCount?: number
  progress?: { currIndex?: number; simplifycurrIndex?: number; totalNum?: number }
}

/** Lists of ids, and of entries with an id, each once: this phone's first. */
function unite<Item>(own: Item[], other: Item[]): Item[] {
  const idOf = (item: Item) => String((item as { id?: unknown } | null)?.id ?? item)
  const known = new Set(own.map(idOf))
  return [...own, ...other.filter((item) => !known.has(idOf(item)))]
}

const mergeMaps = <Value>(
  own: Record<string, Value> = {},
  other: Record<string, Value> = {},
  both: (own: Value, other: Value) => Value,
): Record<string, Value> => {
  const merged = { ...other, ...own }
  for (const key of Object.keys(own)) if (key in other) merged[key] = both(own[key] as Value, other[key] as Value)
  return merged
}

/** Where this phone has an answer, to a question or to a part of one, it stands. */
const mergeAnswers = (own?: AnswerMap, other?: AnswerMap): AnswerMap =>
  mergeMaps(own, other, (here, there) =>
    typeof here === 'object' && typeof there === 'object' ? { ...there, ...here } : here,
  )

/** The answers to what this phone has not answered itself. */
function unanswered(other: AnswerMap = {}, own: AnswerMap = {}): AnswerMap {
  const left: AnswerMap = {}
  for (const [id, answer] of Object.entries(other)) {
    const here = own[id]
    if (here === undefined) left[id] = answer
    else if (typeof here === 'object' && typeof answer === 'object') {
      const parts = Object.entries(answer).filter(([part]) => !(part in here))
      if (parts.length) left[id] = Object.fromEntries(parts)
    }
  }
  return left
}

const given = [
  'answers',
  'simplifyanswers',
  'randomAnswer',
  'newqueAnswers',
  'highqueAnswers',
  'tupianAnswers',
  'collectAnswers',
  'myErrorAnswers',
] as const

/**
 * Question by question. A wrong answer of the other phone counts only where this one has no answer: what was answered
 * right here since, or taken off the wrong ones, would come back.
 */
function mergePractice(own: OfflineExamData, other: OfflineExamData): OfflineExamData {
  const merged: OfflineExamData = { ...other, ...own }
  const join = <Name extends keyof OfflineExamData>(
    name: Name,
    merge: (own: OfflineExamData[Name], other: OfflineExamData[Name]) => OfflineExamData[Name],
  ) => {
    if (name in merged) merged[name] = merge(own[name], other[name])
  }
  const answered = (wrong?: AnswerMap, others?: AnswerMap) => mergeAnswers(wrong, unanswered(others, own.answers))
  const days = (here?: DailyIds, there?: DailyIds) => mergeMaps(here, there, unite)

  for (const name of given) join(name, mergeAnswers)
  join('errorAnswers', answered)
  join('errorAnswer', answered)
  join('simplifyerrorAnswers', (here, there) => mergeAnswers(here, unanswered(there, own.simplifyanswers)))
  join('dailyErrors', (here = {}, there = {}) =>
    Object.fromEntries(Object.keys({ ...there, ...here }).map((day) => [day, answered(here[day], there[day])])),
  )
  join('errorCounts', (here, there) => mergeMaps(here, there, Math.max))
  join('questionStarMark', (here, there) => ({ ...there, ...here }))
  join('dailyCollectQuestions', days)
  join('dailyHiddenQuestions', days)
  join('correctQuestionIds', (here = [], there = []) => unite(here, there))
  if (merged.correctQuestionIds) merged.correctCount = merged.correctQuestionIds.length
  return merged
}

const merges: Record<string, (own: never, other: never) => unknown> = {
  offlineExamData: mergePractice,
  collectedQuestionIds: unite,
  hiddenQuestionIds: unite,
  simulationErrorIds: unite,
  examHistory: (own: { id: number }[], other: { id: number }[]) => unite(own, other).sort((a, b) => b.id - a.id),
  simplifyNum: (own: object, other: object) => ({ ...other, ...own }),
}

const isList = Array.isArray
const isRecord = (value: unknown) => typeof value === 'object' && value !== null && !isList(value)

/** One of a bank's records, by its name, as two phones or two users of one phone have it. What can't be joined is this phone's. */
export function mergeRecord(name: string, own: unknown, other: unknown): unknown {
  if (!own) return other
  const merge = merges[name]
  const alike = (isList(own) && isList(other)) || (isRecord(own) && isRecord(other))
  return merge && alike ? merge(own as never, other as never) : own
}
