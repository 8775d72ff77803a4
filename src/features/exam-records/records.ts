/** What the lists and figures of earlier exams say. */
import { type ExamHistoryEntry, passed, shownPoints } from '@/features/exams'
import type { PastPaper } from './api'

/** An exam that the back end has counted */
export interface EnglishExam {
  id: number
  end_date?: string | null
  total_points: number
  exam_err_num: number
  /** Seconds */
  consum_time: number
  qnum: number
}

/** One exam as its card shows it */
export interface ExamRow {
  id: number
  date: string
  points: number
  mistakes: number
  seconds: number
  count: number
  /**
   * Set for exams from the phone's own history only; `englishRow` leaves it and `paperId` out.
   */
  passed?: boolean
  paperId?: number
}

export const localRow = (entry: ExamHistoryEntry): ExamRow => ({
  id: entry.id,
  date: entry.examTime,
  points: shownPoints(entry.score),
  mistakes: entry.errorQuestionIds?.length ?? 0,
  seconds: entry.usedTime,
  count: entry.totalCount,
  passed: passed(entry),
  paperId: entry.paperId,
})

/**
 * Of the end only the first ten characters are kept, the day without its time; an exam without one
 * has an empty date.
 */
export const englishRow = ({ id, end_date, total_points, exam_err_num, consum_time, qnum }: EnglishExam): ExamRow => ({
  id,
  date: end_date?.slice(0, 10) ?? '',
  points: total_points,
  mistakes: exam_err_num,
  seconds: consum_time,
  count: qnum,
})

/** "1时2分5秒"; whole days are left out. */
export function spokenTime(seconds: number): string {
  // NaN becomes 0 here, so that no "NaN" gets into the text.
  const time = Math.floor(seconds) || 0
  // 3725 gives 1, 2 and 5: 3725 / 3600, then 125 / 60, then the 5 that are left.
  return `${Math.floor((time % 86_400) / 3600)}时${Math.floor((time % 3600) / 60)}分${time % 60}秒`
}

/** How likely it is to pass, each up to its average. */
const bands: [most: number, label: string][] = [
  [20, '非常低'],
  [40, '很低'],
  [70, '不高'],
  [95, '合格'],
  [Number.POSITIVE_INFINITY, '很高'],
]
export const bandLabels = bands.map(([, label]) => label)
/**
 * Takes the first band whose bound is not exceeded, so the bands must stay in rising order: 20 is
 * in the first, 20.5 in the second. NaN fits none, not even the endless one, and gives an empty
 * text.
 */
export const bandOf = (average: number): string => bands.find(([most]) => average <= most)?.[1] ?? ''

export interface Place {
  place: number
  name: string
  score: string
}

/**
 * The place is the row's position, so the rows must come with the best first; equal scores still
 * get different places.
 */
export const placesOf = (rows: { name: string; totalPoints: string }[]): Place[] =>
  rows.map(({ name, totalPoints }, index) => {
    const score = String(totalPoints).replace('分', '')
    // More than 100 is shown as "100.0". A score that isn't a number fails the comparison and
    // stays as it came.
    return { place: index + 1, name, score: Number(score) > 100 ? '100.0' : score }
  })

/** 87.5000 is 87.50. */
export const pastScore = (points: string): string =>
  String(points).indexOf('.') > 0 ? String(points).slice(0, 5) : points
/**
 * 0.875 gives "87.50"; zero, or what is no number, gives a bare "0" without decimals.
 */
export const pastRate = (correct: number): string => (Number(correct) > 0 ? (Number(correct) * 100).toFixed(2) : '0')
/**
 * "3/50" gives "50"; without a slash the result is empty.
 */
export const pastCount = ({ wrongRate }: PastPaper): string => wrongRate.split('/')[1] ?? ''
