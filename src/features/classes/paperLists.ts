/** The lists in which students find their papers, and where a paper leads. */
import { openClassReview } from '@/features/answering/routes'
import { openClassTest } from '@/features/exams/routes'
import type { Query } from '@/platform/pageStack'
import type { StudentPaper } from './types'

export const PaperState = { open: 0, done: 1, missed: 2 } as const
/** The tab of all states; no state of its own */
const ALL = 3

interface PaperList {
  title: string
  tabs: readonly { id: number; name: string }[]
  /** Holds the papers of one class; the others those of all, or of one that the user picks */
  ofOneClass?: true
}

export const paperLists = {
  wdzy: {
    title: '我的作业',
    tabs: [
      { id: PaperState.open, name: '未完成' },
      { id: PaperState.missed, name: '已失效' },
    ],
  },
  kshg: { title: '作业回顾', tabs: [] },
  bjsj: {
    title: '班级试卷',
    tabs: [
      { id: ALL, name: '全部' },
      { id: PaperState.open, name: '未完成' },
      { id: PaperState.missed, name: '已失效' },
      { id: PaperState.done, name: '已完成' },
    ],
    ofOneClass: true,
  },
} satisfies Record<string, PaperList>

export const paperListOf = ({ type }: PaperListPlace): PaperList => paperLists[type]

/** The state that a list asks for; a list without tabs holds what is done. */
export const stateAsked = (tab?: number | string | null) => (tab === ALL ? undefined : Number(tab ?? PaperState.done))

/** What the result of a test needs to lead back to the list from which it was begun. */
export interface PaperListPlace {
  type: keyof typeof paperLists
  name?: string
  classes_id?: string
}

/** The list of an address. One of a class that doesn't name it is the one that was `left` for a test. */
export function placeOf({ type = '', name, classes_id }: Query, left: Partial<PaperListPlace>): PaperListPlace {
  if (type === 'bjsj')
    return { type, name, classes_id: classes_id ?? (left.type === type ? left.classes_id : undefined) }
  return { type: type === 'kshg' ? type : 'wdzy', name }
}

/** A paper that was handed in opens its review, any other one its test. */
export function openStudentPaper({ id, qnum, duration, content_name, exam }: StudentPaper): void {
  const paper = { paper: id, count: qnum, title: content_name }
  if (exam) openClassReview({ list: 'lookBack', attempt: exam.id ?? id, ...paper })
  else openClassTest({ ...paper, minutes: Number(duration) })
}
