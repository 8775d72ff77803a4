/** The rules by which a paper is put together: what each kind of bank offers, what is drawn, what is sent. */
import type { PaperFields, Summary } from './api'
import type { ChapterRecord, DrawRule, Place, TeacherBank } from './types'

export const Method = { byType: 0, byChapter: 1, byHand: 2 } as const

export const methodNames: Record<number, string> = { 0: '随机组卷', 1: '章节组卷', 2: '手动组卷' }

const SINGLE = 1
const JUDGEMENT = 2
const COMPOSITE = 7
const types: Record<number, { name: string; score: string }> = {
  [SINGLE]: { name: '单选题', score: '0.625' },
  [JUDGEMENT]: { name: '判断题', score: '1' },
  [COMPOSITE]: { name: '关联题', score: '4' },
}
/** All questions but the composite ones */
const PLAIN = '!7'
/** Marks a chapter of composite questions */
const COMPOSITE_CHAPTER = 99

interface BankKind {
  name: '自建' | '主题' | '精选' | '冲刺'
  /** How the back end is told which bank it is */
  key?: (bank: TeacherBank) => Place
  methods: number[]
  types: number[]
}

const both = [Method.byType, Method.byChapter]
const kinds: Record<BankKind['name'], BankKind> = {
  自建: { name: '自建', key: ({ id }) => ({ subjectId: id }), methods: both, types: [SINGLE, JUDGEMENT, COMPOSITE] },
  主题: {
    name: '主题',
    key: ({ content_id }) => ({ contentsId: content_id ?? undefined }),
    methods: both,
    types: [SINGLE, COMPOSITE],
  },
  精选: {
    name: '精选',
    key: ({ subject_id }) => ({ simplifyId: subject_id ?? undefined }),
    methods: [Method.byType],
    types: [SINGLE, COMPOSITE],
  },
  // a ready paper, sent as it is
  冲刺: { name: '冲刺', methods: [], types: [] },
}

export function kindOf({ subject_type, subject_id }: TeacherBank): BankKind | undefined {
  if (subject_type === 0) return subject_id ? kinds.主题 : kinds.自建
  return { 1: kinds.精选, 2: kinds.冲刺 }[subject_type]
}

export const keyOf = (bank: TeacherBank): Place => kindOf(bank)?.key?.(bank) ?? {}

/** One line of the composition: so many questions of a type or of a chapter. */
export interface PaperPart {
  key: string
  name: string
  /** How many there are */
  qnum: number
  /** How many are wanted, as typed */
  selectNum: string
  /** Points for each, as typed */
  fen: string
  type: string | number
  /** The chapter, and the section where only that is meant */
  chapter?: number
  section?: number
  /** The ids of the questions drawn, for the present count */
  drawn: number[]
}

/** One row for each type of which the bank has questions. */
export function typeRows(bank: TeacherBank, summary: Summary): PaperPart[] {
  const named: Record<number, string> = { [SINGLE]: 'single', [JUDGEMENT]: 'judge', [COMPOSITE]: 'relation' }
  const kind = kindOf(bank)
  return (kind?.types ?? []).flatMap((type, place) => {
    const qnum = summary[`${type}_count`] ?? summary[`${named[type]}_count`]
    const { name = '', score = '' } = types[type] ?? {}
    const asked = kind?.name === '自建' || type === COMPOSITE ? String(type) : PLAIN
    return qnum ? [{ key: `type_${place}_${type}`, name, qnum, selectNum: '', fen: score, type: asked, drawn: [] }] : []
  })
}

export const emptyRow = (key: string): PaperPart => ({
  key,
  name: '',
  qnum: 0,
  selectNum: '',
  fen: '0.625',
  type: '',
  drawn: [],
})

/** The row with another chapter, or with a section of it; what was drawn from the last one is gone. */
export function withChapter(row: PaperPart, chapter: ChapterRecord, section?: ChapterRecord): PaperPart {
  const { name, qnum } = section ?? chapter
  const type = Number(chapter.type) === COMPOSITE_CHAPTER ? String(COMPOSITE) : PLAIN
  const selectNum = row.selectNum && String(Math.min(Number(row.selectNum), qnum))
  return { ...row, name, qnum, selectNum, type, chapter: chapter.id, section: section?.id, drawn: [] }
}

export const digitsOf = (text: string) => text.replace(/\D/g, '')

/** Digits with one point and at most three places behind it. */
export function cleanScore(text: string): string {
  const [whole = '', ...places] = text.replace(/[^\d.]/g, '').split('.')
  return places.length ? `${whole}.${places.join('').slice(0, 3)}` : whole
}

export function totalsOf(rows: PaperPart[]): { count: number; score: number } {
  const count = rows.reduce((sum, { selectNum }) => sum + Number(selectNum), 0)
  const score = rows.reduce((sum, { selectNum, fen }) => sum + Number(selectNum) * (Number(fen) || 0), 0)
  return { count, score: Math.round(score * 1000) / 1000 }
}

/** Whether it holds exactly the questions it asks for. */
export const isDrawn = ({ selectNum, drawn }: PaperPart) => drawn.length === Number(selectNum)

/** In a draw a theme bank's chapter goes by the name that elsewhere means the bank. */
export function drawOf(bank: TeacherBank, { selectNum, type, chapter, section }: PaperPart) {
  const wanted = { count: selectNum, type }
  if (!chapter) return { ...wanted, ...keyOf(bank) }
  const name = kindOf(bank)?.name === '主题' ? 'contentsId' : 'chapterId'
  return { ...wanted, [name]: chapter, nodeId: section ?? null }
}

/** By it the back end draws for each student: from the same place as the draw on this phone. */
export function ruleOf(bank: TeacherBank, { selectNum, fen, type, chapter, section }: PaperPart): DrawRule {
  const wanted = { count: selectNum, score: fen, ...keyOf(bank) }
  return chapter
    ? { chapterId: chapter, nodeId: section ?? null, ...wanted }
    : { questionType: String(type), ...wanted }
}

export type PaperForm = Pick<
  PaperFields,
  'title' | 'scope' | 'sub_title' | 'start_time' | 'end_time' | 'customs_score' | 'duration'
>

export interface Composition {
  paper_type: number
  is_question_random: boolean
  is_option_random: boolean
}

export function paperOf(
  bank: TeacherBank,
  { title, scope, sub_title, start_time, end_time, customs_score, duration }: PaperForm,
  { paper_type, is_question_random, is_option_random }: Composition,
  rows: PaperPart[],
): PaperFields {
  const asked = rows.filter(({ selectNum }) => Number(selectNum) > 0)
  const { count, score } = totalsOf(asked)
  return {
    title,
    scope,
    sub_title,
    start_time,
    end_time,
    customs_score,
    duration,
    is_option_random,
    is_question_random,
    paper_type,
    qnum: count,
    content_name: bank.name,
    total_score: score,
    rule: is_question_random ? asked.map((row) => ruleOf(bank, row)) : [],
    questions: is_question_random
      ? []
      : asked.flatMap(({ drawn, fen }) => drawn.map((question_id) => ({ question_id, score: fen }))),
    ...keyOf(bank),
  }
}

/** A ready paper: 100 points, shared out evenly. */
export const readyQuestions = ({ paper }: TeacherBank) =>
  (paper?.questions ?? []).map((question_id, _, { length }) => ({ question_id, score: 100 / length }))

/** Ids between commas, as the back end keeps the classes of a paper. */
export const scopeOf = (ids: readonly number[]) => (ids.length ? `,${ids.join()},` : '')
export const idsOf = (scope?: string | null) => (scope ?? '').split(',').filter(Boolean).map(Number)

/** Whether no other row holds a part of it: a question would stand in the paper twice. */
export function isFree(others: readonly PaperPart[], chapter: number, section?: number): boolean {
  const held = others.filter((row) => row.chapter === chapter)
  return section === undefined
    ? !held.length
    : !held.some((row) => row.section === undefined || row.section === section)
}
