/** The special lists of a bank: what each holds, counted on the phone. */
import type { QuestionBankData, QuestionRecord } from '@/store'
import type { SelectedBank } from './types'

/** The user's records of the bank, as far as they matter here. */
interface SpecialRecords {
  hidden: readonly (number | string)[]
  /** The user's difficulty marks by question */
  marks?: Record<string, number>
  /** Questions done in the sprint set */
  done?: number
}

export type SpecialCounts = ReturnType<typeof specialCounts>

/** New and frequent questions, sprint set and sprint papers are those of the other half, where a bank has two. */
const mainPart = ({ contentsId, otherId }: Pick<SelectedBank, 'contentsId' | 'otherId'>): string =>
  String(otherId || contentsId)

const isOn = (flag: unknown) => Number(flag) === 1
const hasPicture = ({ title_img }: QuestionRecord) => String(title_img ?? '').trim() !== ''

function percentOf(done: number, total: number): number {
  if (!total) return done ? 100 : 0
  return Math.min(100, Math.round((done * 100) / total))
}

/** How often a question was asked decides; `withdrawn` are the frequent ones that the back end has deleted. */
function mainCounts(questions: QuestionRecord[], hidden: ReadonlySet<string>, highId: number) {
  const counts = { set: 0, fresh: 0, frequent: 0, withdrawn: 0 }
  for (const question of questions) {
    const asked = Number(question.sprint_count) || 0
    const isNew = isOn(question.q_type)
    if (highId && (asked >= highId || isNew)) counts.set++
    if (hidden.has(String(question.id))) continue
    if (isNew) counts.fresh++
    if (asked >= 2) counts[isOn(question.is_delete) ? 'withdrawn' : 'frequent']++
  }
  return counts
}

/** `highId` is the least number of times that a question of the sprint set was asked; 0 where the bank has no set. */
export function specialCounts(
  bank: Pick<SelectedBank, 'contentsId' | 'otherId'>,
  { results, extra_data }: QuestionBankData,
  { hidden: hiddenIds, marks = {}, done = 0 }: SpecialRecords,
  highId: number,
) {
  const hidden = new Set(hiddenIds.map(String))
  const { set, fresh, frequent, withdrawn } = mainCounts(results[mainPart(bank)] ?? [], hidden, highId)

  let pictures = 0
  for (const question of results[bank.contentsId] ?? []) {
    if (hasPicture(question) && !isOn(question.is_delete) && !hidden.has(String(question.id))) pictures++
  }

  const halves = [...(results[bank.contentsId] ?? []), ...((bank.otherId && results[bank.otherId]) || [])]
  const shown = new Set(halves.map(({ id }) => String(id)).filter((id) => !hidden.has(id)))
  const given = Object.entries(marks).flatMap(([id, mark]) => (shown.has(id) ? mark : []))
  const categories: { list?: unknown[] }[] = extra_data.sprints ?? []
  return {
    done_count: done,
    total_count: set,
    percent: percentOf(done, set),
    new_question_count: fresh,
    high_frequency_count: frequent,
    withdrawn_count: withdrawn,
    pic_count: pictures,
    /** By difficulty, the easiest first: as many as their lists open */
    marks: [1, 2, 3, 4, 5].map((mark) => given.filter((own) => own === mark).length),
    mijuancount: categories.reduce((sum, { list }) => sum + (list?.length ?? 0), 0),
  }
}
