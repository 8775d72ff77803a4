/** Which questions of a bank a list holds, in which order. Records in, questions out. */
import { isWithdrawn } from '@/common/withdrawn'
import type { QuestionRecord } from '@/store'
import type { AnswerMap, OfflineExamData } from './types'

export interface ListInput {
  /** The bank's questions in the back end's order */
  questions: QuestionRecord[]
  /** The ids that the back end keeps for this list: the error-prone or the most collected questions */
  listed: ReadonlySet<string>
  record: OfflineExamData
  hidden: ReadonlySet<string>
  collected: ReadonlySet<string>
  simulationErrors: ReadonlySet<string>
  /** The least `sprint_count` of the selected sprint set */
  highId: number
  /** The list's variant, such as "total" or "today" */
  type: string
  chapterId?: string
  nodeId?: string
  today: string
}

interface ListRule {
  keep: (question: QuestionRecord, input: ListInput) => boolean
  /** By question id; else the bank's order */
  sorted?: boolean | ((input: ListInput) => boolean)
}

export const idOf = ({ id }: { id: number | string }): string => String(id).trim()
const isOn = (flag: unknown) => Number(flag) === 1
const isNew = (question: QuestionRecord) => isOn(question.q_type)
const isValid = (question: QuestionRecord) => !isWithdrawn(question)
// asked of thousands at a time: a number need not become a text for it
const has = (map: object | undefined, { id }: { id: number | string }) =>
  Boolean(map && (typeof id === 'number' ? id : id.trim()) in map)
const same = (a: unknown, b: unknown) => String(a ?? '').trim() === String(b ?? '').trim()
const isEmpty = (value: unknown) => same(value, '')

const starOf = (question: QuestionRecord, { record }: ListInput) => record.questionStarMark?.[idOf(question)] ?? 0
/** Asked often in recent examinations, or new. */
export const inSprintSet = (question: QuestionRecord, { highId }: Pick<ListInput, 'highId'>): boolean =>
  (Number(question.sprint_count) || 0) >= highId || isNew(question)
const isListed = (ids: unknown, question: QuestionRecord) =>
  Array.isArray(ids) && ids.some((id) => same(id, question.id))

/** A rule that also leaves the hidden questions out. */
const shown =
  (keep: ListRule['keep']): ListRule['keep'] =>
  (question, input) =>
    !input.hidden.has(idOf(question)) && keep(question, input)

const starred = (mark: number): ListRule => ({ keep: shown((q, input) => starOf(q, input) === mark), sorted: true })
const counted =
  (test: (count: number) => boolean): ListRule['keep'] =>
  (q, { record }) =>
    test(record.errorCounts?.[idOf(q)] ?? 0)

/** The variants of the wrong, collected and hidden questions; an unknown one holds nothing. */
const variants: Record<string, Record<string, ListRule['keep']>> = {
  myError: {
    total: (q, { record }) => has(record.errorAnswers, q) || has(record.simplifyerrorAnswers, q),
    today: (q, { record, today }) => has(record.dailyErrors?.[today], q),
    test_total: (q, { simulationErrors }) => simulationErrors.has(idOf(q)),
    count_1: counted((count) => count === 1),
    count_2: counted((count) => count === 2),
    count_3: counted((count) => count === 3),
    count_4: counted((count) => count === 4),
    count_5: counted((count) => count >= 5),
  },
  myCollect: {
    total: (q, { collected }) => collected.has(idOf(q)),
    today: (q, { record, today }) => isListed(record.dailyCollectQuestions?.[today], q),
    collect_mark_none: (q, input) => input.collected.has(idOf(q)) && starOf(q, input) < 4,
    collect_mark_4: (q, input) => input.collected.has(idOf(q)) && starOf(q, input) === 4,
    collect_mark_5: (q, input) => input.collected.has(idOf(q)) && starOf(q, input) === 5,
  },
  myHide: {
    total: (q, { hidden }) => hidden.has(idOf(q)),
    today: (q, { record, today }) => isListed(record.dailyHiddenQuestions?.[today], q),
  },
}
const variant =
  (list: string): ListRule['keep'] =>
  (question, input) =>
    variants[list]?.[input.type]?.(question, input) ?? false

function inChapter(question: QuestionRecord, { chapterId, nodeId }: ListInput): boolean {
  if (nodeId) return isEmpty(question.node) ? same(question.contents, nodeId) : same(question.node, nodeId)
  if (chapterId) return same(question.contents, chapterId)
  return isEmpty(question.contents) && isEmpty(question.node)
}

export const listRules = {
  notDone: { keep: shown((q, { record }) => isValid(q) && !has(record.answers, q)) },
  zhangjie: { keep: (q, input) => isValid(q) && inChapter(q, input) },
  random: { keep: shown(isValid) },
  yicuo: { keep: (q, { listed }) => listed.has(idOf(q)) },

  yizuo: { keep: shown((q, { record }) => has(record.answers, q)), sorted: true },
  yixing: starred(1),
  erxing: starred(2),
  sanxing: starred(3),
  sixing: starred(4),
  wuxing: starred(5),
  myHide: { keep: variant('myHide'), sorted: ({ type }) => type !== 'today' },
  myError: { keep: variant('myError'), sorted: true },
  myCollect: { keep: variant('myCollect'), sorted: true },
  newque: { keep: shown(isNew), sorted: true },
  highque: { keep: shown((q) => Number(q.sprint_count) >= 2 && !isOn(q.is_delete)), sorted: true },
  tupian: { keep: shown((q) => !isEmpty(q.title_img) && !isOn(q.is_delete)), sorted: true },
  relation: { keep: shown((q) => Number(q.type) === 7) },
  highcollect: { keep: (q, { listed }) => listed.has(idOf(q)), sorted: true },
  '500yizuo': {
    keep: shown((q, input) => inSprintSet(q, input) && has(input.record.simplifyanswers, q)),
    sorted: true,
  },
  '500weizuo': { keep: shown((q, input) => inSprintSet(q, input) && !has(input.record.simplifyanswers, q)) },
  '500hide': { keep: (q, input) => inSprintSet(q, input) && input.hidden.has(idOf(q)), sorted: true },
} satisfies Record<string, ListRule>

export function buildList({ keep, sorted }: ListRule, input: ListInput): QuestionRecord[] {
  const list = input.questions.filter((question) => keep(question, input))
  const isSorted = typeof sorted === 'function' ? sorted(input) : sorted
  return isSorted ? list.sort((a, b) => Number(a.id) - Number(b.id)) : list
}

/** Random practice: what is still open comes shuffled, what was answered there follows in the bank's order. */
export function shuffleOpen(list: QuestionRecord[], answered: AnswerMap = {}, random = Math.random): QuestionRecord[] {
  const open = list.filter((question) => !has(answered, question))
  for (let last = open.length - 1; last > 0; last--) {
    const other = Math.floor(random() * (last + 1))
    const [a, b] = [open[last], open[other]] as [QuestionRecord, QuestionRecord]
    open[last] = b
    open[other] = a
  }
  return [...open, ...list.filter((question) => has(answered, question))]
}

/** The questions of a two-part bank's lists: those of the other half first, each question once, as this bank has it. */
export function joinHalves(other: QuestionRecord[], own: QuestionRecord[]): QuestionRecord[] {
  const joined = new Map(other.map((question) => [idOf(question), question]))
  for (const question of own) joined.set(idOf(question), question)
  return [...joined.values()]
}
