/** The planned exam date, to which the profile tab counts down. */
import { dayText, parseTime } from '@/common/dates'

const DAY = 86_400_000

/** Whole days until the date; 0 on it, after it, and without one. */
export function daysUntil(date: string, now = new Date()): number {
  const exam = parseTime(date)
  if (!exam) return 0
  const today = new Date(now.getFullYear(), now.getMonth(), now.getDate())
  // a day on which the clocks change has an hour more or less
  return Math.max(0, Math.round((exam.getTime() - today.getTime()) / DAY))
}

/** The dates that can be chosen: from today on, for two years. */
export function examDates(now = new Date()): { min: string; max: string } {
  const last = new Date(now.getFullYear() + 2, now.getMonth(), now.getDate())
  return { min: dayText(now), max: dayText(last) }
}
