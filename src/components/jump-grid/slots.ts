/** One question in the grid. */
export interface QuestionSlot {
  id: number
  /** 1 answered right, 0 answered wrong, anything else open */
  status: number
  /** From 2 on the question is asked often */
  sprint_count?: number
  /** 1: a new question */
  q_type?: number
}

export interface GridVariant {
  /** A sheet from the bottom with a head, instead of a bare panel in the middle */
  sheet: boolean
  /** Both counts in the head, answered and open, unless the page hides them */
  counts: [answered: string, open: string]
  /** What each marked status is called; a status without a word isn't marked */
  marks: Record<number, string>
  /** Under a cell: asked often, new */
  labels: boolean
  /** Offers to hand the paper in */
  handsIn: boolean
}

export const variants = {
  plain: { sheet: false, counts: ['已答', '未答'], marks: { 1: '答对', 0: '答错' }, labels: true, handsIn: false },
  practice: { sheet: true, counts: ['已练', '未练'], marks: { 1: '答对', 0: '答错' }, labels: false, handsIn: false },
  // an exam doesn't tell before its end what was right
  exam: { sheet: true, counts: ['已答', '未答'], marks: { 1: '已答' }, labels: true, handsIn: true },
} satisfies Record<string, GridVariant>

/** What stands under a question's cell. */
export function labelsOf({ sprint_count = 0, q_type }: QuestionSlot): ('高频题' | '新题')[] {
  return [...(sprint_count >= 2 ? (['高频题'] as const) : []), ...(q_type === 1 ? (['新题'] as const) : [])]
}
