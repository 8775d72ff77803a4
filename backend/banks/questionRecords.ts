/** Makes what the app downloads of a written bank: the records of its questions and the lists that go with them. */
import { createCipheriv, createHash } from 'node:crypto'
import { type BankText, CASE, type Item, type Question } from './parseBank.ts'

const LETTERS = ['A', 'B', 'C', 'D']
const TOP = 200
/** Asked so often in recent examinations that it belongs to the sprint set */
export const HIGH_FREQUENCY = 2

/** One bank id with its questions; a bank has one or two. */
export interface Part {
  id: number
  text: BankText
  /** Whom its examination is for */
  rank: string
  subject: string
  customsScore: number
}

export function encipher(title: string, key: string): string {
  const cipher = createCipheriv('aes-128-cbc', key, key)
  return cipher.update(title, 'utf8', 'base64') + cipher.final('base64')
}

/** From 0 to 1, the same whenever it is asked: figures that in real life the users and the examinations make. */
const chance = (id: number, what: string) => createHash('md5').update(`${what}${id}`).digest().readUInt32LE() / 2 ** 32

function figuresOf(id: number) {
  const answers = 500 + Math.round(4500 * chance(id, 'answers'))
  const wrong = Math.round(answers * (0.03 + 0.62 * chance(id, 'wrong') ** 2))
  const errorRate = Math.round((wrong / answers) * 1000) / 10
  const isNew = chance(id, 'new') < 0.06
  const asked = chance(id, 'asked')
  return {
    q_type: isNew ? 1 : 0,
    star: [8, 18, 32, 48].filter((limit) => errorRate >= limit).length + 1,
    error_rate: errorRate,
    sprint_count: isNew || asked < 0.5 ? 0 : Math.ceil((asked - 0.5) * 12),
    is_delete: !isNew && chance(id, 'deleted') < 0.01 ? 1 : 0,
  }
}

/** Ids of chapters and sections share one number range, so that neither is taken for the other. */
const chapterId = (part: number, chapter: number) => part * 10_000 + (chapter + 1) * 100
const sectionId = (part: number, chapter: number, section: number) => chapterId(part, chapter) + section + 1

const childOf = ({ title, picture, options, right, explanation }: Item, index: number) => ({
  id: index + 1,
  title,
  title_img: picture,
  option: options.map((value, place) => ({ option: LETTERS[place], value })),
  rightkey: right,
  analysis: explanation,
})

function recordOf(part: number, question: Question, place: number, titleKey: string) {
  const { type, title, picture, options, right, explanation, keywords, chapter, section, parts } = question
  const id = part * 10_000 + place + 1
  const children = parts.map(childOf)
  return {
    id,
    type,
    title: encipher(title, titleKey),
    title_img: picture,
    option: JSON.stringify(Object.fromEntries(options.map((value, index) => [LETTERS[index], value]))),
    rightkey: type === CASE ? children.map(({ id, rightkey }) => ({ id, rightkey })) : right,
    ai_analysis: explanation,
    keyword: [...new Set(keywords)].join(','),
    ...figuresOf(id),
    contents: chapterId(part, chapter),
    node: section === undefined ? '' : sectionId(part, chapter, section),
    contentsId: part,
    children: JSON.stringify(children),
  }
}

export type QuestionRecord = ReturnType<typeof recordOf>

export const isInSprintSet = ({ sprint_count, q_type }: QuestionRecord) =>
  sprint_count >= HIGH_FREQUENCY || q_type === 1

const idsBy = (questions: QuestionRecord[], weight: (question: QuestionRecord) => number, most: number) =>
  [...questions]
    .sort((a, b) => weight(b) - weight(a))
    .slice(0, most)
    .map(({ id }) => id)

/** Shares a number out in proportion to the sizes: whole, exact, and never more than a size holds. */
function shareOut(total: number, sizes: number[]): number[] {
  const all = sizes.reduce((sum, size) => sum + size, 0)
  let seen = 0
  return sizes.map((size) => {
    const before = Math.round((total * seen) / all)
    seen += size
    return Math.round((total * seen) / all) - before
  })
}

/** What the app shows of a bank besides its questions: chapters, paper standard, sprint papers, the users' lists. */
function extrasOf({ id: part, text, rank, subject, customsScore }: Part, questions: QuestionRecord[]) {
  const count = (key: 'contents' | 'node', id: number) => questions.filter((question) => question[key] === id).length
  const contents = text.chapters.map(({ name }, chapter) => {
    const id = chapterId(part, chapter)
    return { id, name, qnum: count('contents', id), parent1: part }
  })
  const nodes = text.chapters.flatMap(({ sections }, chapter) =>
    sections.map((title, section) => {
      const id = sectionId(part, chapter, section)
      const [, n_name = '', name = ''] = /^(第.+?节 *)?(.+)$/.exec(title) ?? []
      return { id, n_name, name, qnum: count('node', id), content: chapterId(part, chapter) }
    }),
  )

  // at most half the bank, so that two papers differ
  const qnum = [100, 50, 25, 20].find((size) => size * 2 <= questions.length) ?? 10
  const paper = {
    id: part,
    contents: part,
    name: `${rank} ${subject}`,
    qnum,
    duration: qnum,
    customs_score: customsScore,
    total_score: 100,
    apply_object: rank,
  }
  const shares = shareOut(
    qnum,
    contents.map((chapter) => chapter.qnum),
  )
  const templates = contents.map(({ id }, index) => ({
    id,
    parent: part,
    content: id,
    qnum: shares[index] ?? 0,
    single_score: 100 / qnum,
  }))

  const sprintPaper = (title: string, weight: (question: QuestionRecord) => number) => ({
    title: `${subject} ${title}`,
    sub_title: `${qnum}题 · ${paper.duration}分钟 · ${customsScore}分及格`,
    content_id: part,
    questions: idsBy(questions, weight, qnum).sort((a, b) => a - b),
  })
  const sprints = [
    {
      category: '综合密卷',
      list: ['第一套', '第二套', '第三套'].map((title) => sprintPaper(title, ({ id }) => chance(id, title))),
    },
    {
      category: '冲刺密卷',
      list: [
        sprintPaper('高频考点卷', ({ sprint_count }) => sprint_count),
        sprintPaper('易错题卷', ({ error_rate }) => error_rate),
      ],
    },
  ]
  const most = Math.min(TOP, Math.ceil(questions.length / 4))
  const topLists = {
    [`wrong_topic_${part}`]: idsBy(questions, ({ error_rate }) => error_rate, most),
    [`collection_200_${part}`]: idsBy(questions, ({ id }) => chance(id, 'collected'), most),
  }
  return { contents, nodes, paper, templates, sprints, topLists }
}

export function makePart(part: Part, titleKey: string) {
  const questions = part.text.questions.map((question, place) => recordOf(part.id, question, place, titleKey))
  return { questions, ...extrasOf(part, questions) }
}
