/** Puts an exam's paper together from a bank. The same random source gives the same paper. */
import { inSprintSet } from '@/features/answering'
import type { QuestionBankData, QuestionRecord } from '@/store'
import type { ExamRequest } from './examQuery'

/** How many questions of one section a paper has, and what each is worth. */
interface Template {
  parent: number | string
  content: number | string
  qnum: number
  single_score: number
}

export interface PaperQuestion {
  question: QuestionRecord
  /** What it earns when it is right; an equal share of the paper's total when not set */
  points?: number
}

type Random = () => number

const same = (a: unknown, b: unknown) => String(a).trim() === String(b).trim()

/** Any number of questions of the pool, each as likely as the others, none twice. */
function draw(pool: readonly QuestionRecord[], count: number, random: Random): QuestionRecord[] {
  const left = [...pool]
  const drawn: QuestionRecord[] = []
  while (drawn.length < count && left.length) {
    const at = Math.floor(random() * left.length)
    const last = left.pop() as QuestionRecord
    drawn.push(left[at] ?? last)
    if (at < left.length) left[at] = last
  }
  return drawn
}

function drawBySections(pool: readonly QuestionRecord[], templates: Template[], random: Random): PaperQuestion[] {
  const sections = new Map<string, QuestionRecord[]>()
  for (const question of pool) {
    const key = String(question.contents).trim()
    const section = sections.get(key)
    if (section) section.push(question)
    else sections.set(key, [question])
  }
  return templates.flatMap(({ content, qnum, single_score }) =>
    draw(sections.get(String(content).trim()) ?? [], Number(qnum), random).map((question) => ({
      question,
      points: Number(single_score) || undefined,
    })),
  )
}

interface Source {
  pool: QuestionRecord[]
  bank: QuestionBankData
  /** The questions of a listed paper, in its order */
  listed: readonly unknown[]
  random: Random
}

const templatesOf = ({ extra_data }: QuestionBankData, part: string): Template[] =>
  (extra_data.templates ?? []).filter(({ parent }: Template) => same(parent, part))

/** A set that is taken again is known by its id alone. */
function leastCount({ highId, simplifyid }: ExamRequest, { extra_data }: QuestionBankData): number {
  const sets: { id: unknown; high_frequency?: unknown }[] = extra_data.simplifys ?? []
  return Number(highId ?? sets.find(({ id }) => same(id, simplifyid))?.high_frequency) || 0
}

const draws: Record<ExamRequest['kind'], (request: ExamRequest, source: Source) => PaperQuestion[]> = {
  normal(request, source) {
    const templates = templatesOf(source.bank, request.content)
    return templates.length ? drawBySections(source.pool, templates, source.random) : draws.quick(request, source)
  },
  // a bank with too few questions for the paper gives no more points for each
  quick: ({ num, total }, { pool, random }) =>
    draw(pool, num, random).map((question) => ({ question, points: total / num })),
  listed({ part }, { pool, bank, listed }) {
    const templates = templatesOf(bank, part)
    const worth = new Map(templates.map((row) => [String(row.content), Number(row.single_score) || undefined]))
    const byId = new Map(pool.map((question) => [String(question.id), question]))
    return listed.flatMap((id) => {
      const question = byId.get(String(id))
      if (!question) return []
      const own = Number(question.single_score) || undefined
      return [{ question, points: templates.length ? worth.get(String(question.contents)) : own }]
    })
  },
  sprintSet(request, { pool, bank, random }) {
    const highId = leastCount(request, bank)
    const set = pool.filter((question) => inSprintSet(question, { highId }))
    const templates = templatesOf(bank, request.part)
    if (templates.length) return drawBySections(set, templates, random)
    return draw(set, request.num, random).map((question) => ({ question }))
  },
}

/** Empty where the bank has no questions for this exam. */
export function composePaper(
  bank: QuestionBankData,
  request: ExamRequest,
  listed: readonly unknown[] = [],
  random: Random = Math.random,
): PaperQuestion[] {
  const pool = bank.results[request.part] ?? []
  // a list that was lost leaves an exam by the official standard
  const kind = request.kind === 'listed' && !listed.length ? 'normal' : request.kind
  return draws[kind](request, { pool, bank, listed, random })
}
