/** Days as texts of the form YYYY-MM-DD, counted in UTC: there, every day has 24 hours. */
const DAY = 86_400_000

/** The month view or the week view */
export type CalendarMode = 'open' | 'close'

const toText = (time: number) => new Date(time).toISOString().slice(0, 10)
const addDays = (day: string, count: number) => toText(Date.parse(day) + count * DAY)

/** The names of the days in the order of their columns, with Sunday in the given one. */
export const weekdays = (sunday: number) =>
  Array.from('日一二三四五六', (_, at) => '日一二三四五六'[(at - sunday + 7) % 7])

const startOfWeek = (day: string, sunday: number) => addDays(day, -((new Date(day).getUTCDay() + sunday) % 7))

/** The calendar begins with the week, and the month, of this day, and shows a hundred years. */
const BEGINNING = '2000-01-01'
export const periodCount = { open: 1200, close: 5218 }

/** Which month or week a day is in, counted from the beginning. */
export function periodOf(day: string, mode: CalendarMode, sunday: number): number {
  if (mode === 'open') return (Number(day.slice(0, 4)) - 2000) * 12 + Number(day.slice(5, 7)) - 1
  return (Date.parse(startOfWeek(day, sunday)) - Date.parse(startOfWeek(BEGINNING, sunday))) / (7 * DAY)
}

/** The day on which a period begins. */
export function startOfPeriod(period: number, mode: CalendarMode, sunday: number): string {
  if (mode === 'open') return toText(Date.UTC(2000, period, 1))
  return addDays(startOfWeek(BEGINNING, sunday), period * 7)
}

/** The same day of another month, or its last one. */
export function sameDayIn(month: number, day: string): string {
  const last = new Date(Date.UTC(2000, month + 1, 0)).getUTCDate()
  return toText(Date.UTC(2000, month, Math.min(last, Number(day.slice(8)))))
}

/** All days that a period shows, in whole weeks: a month with what its first and last week have of its neighbours. */
export function daysOfPeriod(period: number, mode: CalendarMode, sunday: number): string[] {
  const first = startOfWeek(startOfPeriod(period, mode, sunday), sunday)
  const end = startOfPeriod(period + 1, mode, sunday)
  const weeks = Math.ceil((Date.parse(end) - Date.parse(first)) / (7 * DAY))
  return Array.from({ length: weeks * 7 }, (_, at) => addDays(first, at))
}
