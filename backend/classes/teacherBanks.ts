/** The question banks in the teachers' folders, and drawing questions from them. */

import { ranks } from '../banks/catalogue.ts'
import { CASE, JUDGEMENT, SINGLE } from '../banks/parseBank.ts'
import { isInSprintSet } from '../banks/questionRecords.ts'
import type { KnownQuestion, SampleQuestions } from '../banks/questions.ts'
import { readBank } from '../banks/readBank.ts'
import { list, type Routes, signedIn } from '../shared/server.ts'
import { asTeacher, no, teacherOf } from './classRecords.ts'

export interface TeacherBank {
  id: number
  name: string
  sub_name: string
  /** 0: the teacher's own, or with a `subject_id` an official one; 1: selected questions; 2: a ready paper */
  subject_type: 0 | 1 | 2
  subject_id: number | null
  content_id: number | null
  /** The official bank whose questions it holds */
  source: number
}

/** What part of a bank is meant: all of it, a chapter or a section. Which keys are given depends on the bank's kind. */
export interface Place {
  subjectId?: unknown
  contentsId?: unknown
  simplifyId?: unknown
  chapterId?: unknown
  nodeId?: unknown
}

/** So many questions of a place, or of a type, for so many points each. */
export interface DrawRule extends Place {
  questionType?: unknown
  count: number | string
  score: number | string
}

/** Banks are made on a computer; here every teacher finds the same ones. */
export const folders = [{ id: 5, name: '课堂题库' }]

export const teacherBanks: TeacherBank[] = [
  {
    id: 41,
    name: '操纵与避碰课堂题库',
    sub_name: '自建，按授课进度整理',
    subject_type: 0,
    subject_id: null,
    content_id: null,
    source: 21,
  },
  {
    id: 42,
    name: '船舶管理（2024版）',
    sub_name: '船长，无限航区 500总吨及以上',
    subject_type: 0,
    subject_id: 12,
    content_id: 12,
    source: 12,
  },
  {
    id: 43,
    name: '船舶管理 高频精选',
    sub_name: '近年考试中反复出现的试题',
    subject_type: 1,
    subject_id: 22,
    content_id: 22,
    source: 22,
  },
  {
    id: 44,
    name: '船舶操纵与避碰 冲刺卷一',
    sub_name: '20题，固定试题',
    subject_type: 2,
    subject_id: 21,
    content_id: 21,
    source: 21,
  },
]

/** Composite questions of an own bank stand in a chapter by themselves */
const CASES = 99
const READY = 20

/** Chapters and sections begin with the number of their official bank. */
const isPart = (id: unknown) => Number(id) >= 10_000
const casesOf = (source: number) => source * 10_000 + 9_900

export function banksOfTeachers(questions: SampleQuestions) {
  const all = ({ source }: TeacherBank) => questions.ofBank(source)
  const own = (bank: TeacherBank) => bank.subject_type === 0 && !bank.subject_id

  /** The bank that the keys name, however they name it. */
  function bankOf({ subjectId, contentsId, simplifyId, chapterId }: Place): TeacherBank | undefined {
    if (subjectId) return teacherBanks.find((bank) => own(bank) && bank.id === Number(subjectId))
    if (simplifyId)
      return teacherBanks.find(
        ({ subject_type, subject_id }) => subject_type === 1 && subject_id === Number(simplifyId),
      )
    if (contentsId && !isPart(contentsId))
      return teacherBanks.find((bank) => bank.subject_type === 0 && bank.content_id === Number(contentsId))
    const source = Math.floor(Number(chapterId ?? contentsId) / 10_000)
    return teacherBanks.find(
      (bank) => bank.subject_type === 0 && own(bank) === Boolean(chapterId) && bank.source === source,
    )
  }

  /** The questions of a place that are of this type: 1, 2, 7, or all but the composite ones. */
  function pool(place: Place, type?: unknown): KnownQuestion[] {
    const bank = bankOf(place)
    if (!bank) return []
    const chapter = Number(place.chapterId ?? (isPart(place.contentsId) ? place.contentsId : 0))
    const section = Number(place.nodeId ?? 0)
    const isCases = chapter === casesOf(bank.source)
    const wanted = isCases ? CASE : [SINGLE, JUDGEMENT, CASE].find((known) => String(known) === String(type))
    return all(bank).filter(
      ({ type, record }) =>
        (bank.subject_type !== 1 || isInSprintSet(record)) &&
        (wanted ? type === wanted : type !== CASE) &&
        (!chapter || isCases || record.contents === chapter) &&
        (!section || record.node === section),
    )
  }

  function summary(place: Place) {
    const bank = bankOf(place)
    if (!bank) return undefined
    const count = (type?: number) => pool(place, type).length
    // the app asks for true-or-false questions by themselves in own banks alone
    return own(bank)
      ? { single_count: count(SINGLE), judge_count: count(JUDGEMENT), relation_count: count(CASE) }
      : { single_count: count(), relation_count: count(CASE) }
  }

  /** Chapters with the questions that a draw would find in them. */
  function chaptersOf(bank: TeacherBank) {
    const { chapters } = textOf(bank.source)
    const place = (id: number) => (own(bank) ? { chapterId: id } : { contentsId: id })
    const rows = chapters.map(({ name }, at) => {
      const id = bank.source * 10_000 + (at + 1) * 100
      return { id, name, qnum: pool(place(id)).length, type: 0 }
    })
    const cases = casesOf(bank.source)
    const inCases = pool(place(cases)).length
    if (own(bank) && inCases) rows.push({ id: cases, name: '案例题', qnum: inCases, type: CASES })
    return rows
  }

  function sectionsOf(chapter: unknown, isOwn: boolean) {
    const id = Number(chapter)
    const source = Math.floor(id / 10_000)
    const sections = textOf(source).chapters[Math.floor((id % 10_000) / 100) - 1]?.sections ?? []
    return sections.map((name, at) => {
      const nodeId = id + at + 1
      const place = isOwn ? { chapterId: id, nodeId } : { contentsId: id, nodeId }
      const parent = isOwn ? { chapter_id: id } : { content: id }
      return { id: nodeId, name, qnum: pool(place).length, ...parent }
    })
  }

  const readyOf = (bank: TeacherBank) =>
    bank.subject_type === 2
      ? all(bank)
          .filter((_, place) => place % 7 === 3)
          .slice(0, READY)
          .map(({ id }) => id)
      : []

  /** A paper of its own for whoever asks; no question stands in it twice. */
  function drawBy(rules: DrawRule[]) {
    const taken = new Set<number>()
    return rules.flatMap((rule) => {
      const drawn = draw(pool(rule, rule.questionType), Number(rule.count), taken)
      for (const { id } of drawn) taken.add(id)
      return drawn.map(({ id }) => ({ id, points: Number(rule.score) }))
    })
  }

  return { bankOf, pool, summary, chaptersOf, sectionsOf, readyOf, drawBy }
}

function textOf(source: number) {
  const bank = ranks.flatMap(({ banks }) => banks).find(({ parts }) => parts[source])
  return readBank(bank?.parts[source] ?? [])
}

/** So many of them, each once, in chance order; `taken` stays out. */
export function draw<Row extends { id: number }>(rows: Row[], count: number, taken = new Set<number>()): Row[] {
  const left = rows.filter(({ id }) => !taken.has(id))
  const drawn: Row[] = []
  while (drawn.length < count && left.length) drawn.push(...left.splice(Math.floor(Math.random() * left.length), 1))
  return drawn
}

/** A bank with its chapters, for teachers only. */
export function contentsOfTeachers(questions: SampleQuestions) {
  const { bankOf, chaptersOf } = banksOfTeachers(questions)
  return signedIn(({ account, query }) => {
    const bank = teacherOf(account) && bankOf({ contentsId: query.id })
    return bank && list([{ id: bank.content_id, contents_parent1: chaptersOf(bank) }], query)
  })
}

export function teacherBankRoutes(questions: SampleQuestions): Routes {
  const { bankOf, pool, summary, chaptersOf, sectionsOf, readyOf } = banksOfTeachers(questions)
  return {
    'GET /services/admin/teachers/teacher_folder/': asTeacher(({ query }) => list(folders, query)),
    'GET /services/admin/teachers/teacher_subject/': asTeacher(({ query }) => {
      const isKnown = folders.some(({ id }) => String(id) === query.folder)
      const rows = (isKnown ? teacherBanks : []).map((bank) => {
        const ready = readyOf(bank)
        return { ...bank, paper: { qnum: ready.length, questions: ready } }
      })
      return list(rows, query)
    }),
    'GET /services/admin/teachers/teacher_chapter_readonly/': asTeacher(({ query }) => {
      const bank = bankOf({ subjectId: query.subject })
      return list(bank ? chaptersOf(bank) : [], query)
    }),
    'GET /services/admin/teachers/teacher_section/': asTeacher(({ query }) =>
      list(sectionsOf(query.chapter, true), query),
    ),
    'GET /services/admin/content_node/': asTeacher(({ query }) => list(sectionsOf(query.content, false), query)),
    'POST /services/admin/teachers/get_question_summary/': asTeacher(({ body }) => {
      const data = summary(body)
      return data ? { code: 0, data } : no('题库不存在')
    }),
    'POST /services/admin/teachers/get_question_random/': asTeacher(({ body }) => {
      const count = Number(body.count)
      const drawn = draw(pool(body, body.type), count)
      if (!(count > 0) || drawn.length < count) return no(`该范围内只有${drawn.length}题，请减少题数`)
      return { code: 0, data: drawn.map(({ id }) => ({ id })) }
    }),
  }
}
