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
  /** Answers by the map that took them, and wrong ones by question. None is ever taken off: letters may come again */
  given?: Record<string, number>
  progress?: { currIndex?: number; simplifycurrIndex?: number; totalNum?: number }
}

const isList = Array.isArray
const isRecord = (value: unknown) => typeof value === 'object' && value !== null && !isList(value)
type Values = Record<string, unknown>
const recordOf = (value: unknown) => (isRecord(value) ? value : {}) as Values

/** The same text for the same records, in whatever order the back end gives them, and without the empty ones. */
export function textOf(value: unknown): string {
  if (typeof value !== 'object') return value === undefined ? '' : JSON.stringify(String(value))
  const entries = Object.entries(value ?? {}).map(([key, entry]) => `${key}:${textOf(entry)}`)
  const filled = entries.filter((entry) => !entry.endsWith(':'))
  return filled.length ? `{${filled.sort().join()}}` : ''
}

/** How often a wrong answer to a question counts at most */
export const MOST_ERRORS_COUNTED = 5

/** A value on this phone, on the other one, and as both had it when they last agreed. Undefined: there is none. */
type Sides = readonly [own: unknown, other: unknown, base: unknown]
/** Says which value stands; `path` leads to it, by question and perhaps by part. */
type Rule = (sides: Sides, path: string[]) => unknown

/** What one phone alone has changed or taken off is as that phone left it. Of two changes this phone's stands. */
const isTheirs = ([own, other, base]: Sides) => own === base || (own === undefined && other !== base)
const latest: Rule = (sides) => sides[isTheirs(sides) ? 1 : 0]

/** The same, but what a phone alone has stays where it `may` have been given since, with the letter that it had. */
const whose = (may: boolean[], [own, other, base]: Sides) => {
  const isNew = own === undefined ? may[1] : other === undefined && may[0]
  return isTheirs([own, other, isNew ? undefined : base]) ? 1 : 0
}
const keeping =
  (may: boolean[]): Rule =>
  (sides) =>
    sides[whose(may, sides)]

const numbersOf = (sides: Sides) => sides.map((count) => Number(count ?? 0)) as [number, number, number]
const sum: Rule = (sides) => {
  const [here, there, before] = numbersOf(sides)
  return here + there - before
}
/** What was taken off counts as there, and a number that has fallen as it was. */
const most: Rule = ([now, before]) =>
  typeof before === 'number' ? Math.max(Number(now ?? 0), before) : (now ?? before)

/** Lists of ids, and of entries with an id, each once: this phone's first. */
function mergeLists<Item>([own, other, base]: readonly (Item[] | undefined)[]): Item[] {
  const idOf = (item: Item) => String((item as { id?: unknown } | null)?.id ?? item)
  const [here, there, before] = [own, other, base].map((list) => new Set(list?.map(idOf))) as [Ids, Ids, Ids]
  const stays = (id: string) => (here.has(id) && there.has(id)) || !before.has(id)
  const joined = [...(own ?? []), ...(other ?? []).filter((item) => !here.has(idOf(item)))]
  return joined.filter((item) => stays(idOf(item)))
}
type Ids = Set<string>
const lists: Rule = (sides) => mergeLists(sides.map((side) => (isList(side) ? side : undefined)))

function mergeMaps(sides: Sides, rule: Rule, path: string[] = []): Record<string, unknown> {
  const [own, other, base] = sides.map(recordOf) as [Values, Values, Values]
  const merged: Values = {}
  for (const id of Object.keys({ ...other, ...own })) {
    const entry = [own[id], other[id], base[id]] as const
    const isMap = isRecord(own[id] ?? other[id])
    const value = isMap ? mergeMaps(entry, rule, [...path, id]) : rule(entry, [...path, id])
    // a composite question that was emptied part by part stays; one that was taken off is gone
    const isTakenOff = id in base && !(id in own && id in other)
    if (value !== undefined && !(isMap && isTakenOff && !Object.keys(value as Values).length)) merged[id] = value
  }
  return merged
}

/** All that only answering changes */
const answered = ({
  questionStarMark,
  dailyCollectQuestions,
  dailyHiddenQuestions,
  correctQuestionIds,
  correctCount,
  progress,
  ...rest
}: OfflineExamData) => textOf(rest)

/**
 * Question by question. A new beginning takes nothing from a phone that has practised since they agreed: nobody knows
 * which of its answers came later.
 */
function mergePractice(own: OfflineExamData, other: OfflineExamData, agreed?: OfflineExamData): OfflineExamData {
  const base = agreed ?? {}
  /** A new beginning, or a mistake taken off the list, is no answer */
  const hasAnswered = (side: OfflineExamData) => answered(mergeMaps([side, base, {}], most)) !== answered(base)
  const practised = [own, other].map(hasAnswered)
  const answerAt = (name: 'answers' | 'simplifyanswers', path: string[]) =>
    [own, other, base].map((side) => path.reduce<unknown>((map, id) => recordOf(map)[id], side[name])) as never as Sides

  /** Who has answered since in a list, or this question wrong; earlier versions counted the wrong ones alone */
  const haveMore = (name = '') =>
    [own, other].map(
      ({ given, errorCounts }) =>
        given?.[name] !== base.given?.[name] || errorCounts?.[name] !== base.errorCounts?.[name],
    )

  /** The ordered practice counts a question as wrong for as long as its answer stands. */
  const ordered: Rule = (sides, path) => {
    const letters = answerAt('answers', path)
    // it may be wrong there with the letter that it had from another list
    return letters[0] === letters[1] ? latest(sides, path) : sides[whose(practised, letters)]
  }
  const wrongIn =
    (name: 'answers' | 'simplifyanswers'): Rule =>
    (sides, path) => {
      const [here, there, before] = answerAt(name, path)
      // who has answered it since knows whether it is a wrong one
      if (here !== undefined && here !== before) return sides[0]
      if (there !== undefined && there !== before) return sides[1]
      return keeping(haveMore(path[0]))(sides, path)
    }
  const wrong = wrongIn('answers')
  const counts: Rule = (sides, path) => {
    const [here, there, before] = numbersOf(sides)
    if (here === before || there === before) return keeping(haveMore(path[0]))(sides, path)
    // both may have counted the same answers
    if (!agreed) return Math.max(here, there)
    // a lower count has begun anew
    const since = (count: number) => (count < before ? count : count - before)
    const kept = Math.min(here, there) < before ? 0 : before
    return Math.min(MOST_ERRORS_COUNTED, kept + since(here) + since(there))
  }

  const rules: Partial<Record<keyof OfflineExamData, Rule>> = {
    answers: keeping(practised),
    simplifyanswers: keeping(practised),
    randomAnswer: keeping(haveMore('randomAnswer')),
    newqueAnswers: keeping(haveMore('newqueAnswers')),
    highqueAnswers: keeping(haveMore('highqueAnswers')),
    tupianAnswers: keeping(haveMore('tupianAnswers')),
    collectAnswers: keeping(haveMore('collectAnswers')),
    // answers elsewhere take them off, too
    myErrorAnswers: latest,
    errorAnswers: wrong,
    errorAnswer: ordered,
    simplifyerrorAnswers: wrongIn('simplifyanswers'),
    dailyErrors: (sides, [, ...path]) => wrong(sides, path),
    errorCounts: counts,
    questionStarMark: latest,
    dailyCollectQuestions: lists,
    dailyHiddenQuestions: lists,
    given: sum,
  }
  const merged: Record<string, unknown> = { ...other, ...own }
  for (const [name, rule] of Object.entries(rules) as [keyof OfflineExamData, Rule][]) {
    if (name in merged) merged[name] = mergeMaps([own[name], other[name], base[name]], rule)
  }
  if (merged.correctQuestionIds) {
    const sides = [own, other, base].map(({ correctQuestionIds: ids = [] }) =>
      Object.fromEntries(ids.map((id) => [id, id])),
    )
    const right = Object.values(mergeMaps(sides as never as Sides, keeping(practised)))
    Object.assign(merged, { correctQuestionIds: right, correctCount: right.length })
  }
  return merged
}

const merges: Record<string, (own: never, other: never, base: never) => unknown> = {
  offlineExamData: mergePractice,
  collectedQuestionIds: (...sides: Sides) => lists(sides, []),
  hiddenQuestionIds: (...sides: Sides) => lists(sides, []),
  simulationErrorIds: (...sides: Sides) => lists(sides, []),
  examHistory: (own: { id: number }[], other: { id: number }[]) => mergeLists([own, other]).sort((a, b) => b.id - a.id),
  simplifyNum: (...sides: Sides) => mergeMaps(sides, latest),
}

/**
 * One of a bank's records, by its name, as two phones or two users of one phone have it. `base` is what both had when
 * they last agreed; without it nothing counts as taken off. What can't be joined is this phone's.
 */
export function mergeRecord(name: string, own: unknown, other: unknown, base?: unknown): unknown {
  if (!own) return other
  const merge = merges[name]
  const alike = (isList(own) && isList(other)) || (isRecord(own) && isRecord(other))
  return merge && alike ? merge(own as never, other as never, base as never) : own
}
