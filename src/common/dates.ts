const isValid = (date: Date) => !Number.isNaN(date.getTime())

/** iPhones read "2024-03-05 09:07:03" only with slashes, and that form is always local time. */
const withSlashes = (text: string) => new Date(text.replaceAll('-', '/'))

/** Reads the times of the phone and of the back end, in whichever form; undefined when it is none. */
export function parseTime(time: number | string | null | undefined): Date | undefined {
  if (!time) return undefined
  // a text with a "T" is readable only as it came, and so is a number
  return [withSlashes(String(time)), new Date(time)].find(isValid)
}

function write(date: Date) {
  const two = (n: number) => String(n).padStart(2, '0')
  const year = date.getFullYear()
  const month = two(date.getMonth() + 1)
  const day = two(date.getDate())
  const minutes = `${two(date.getHours())}:${two(date.getMinutes())}`
  return { year, month, day, date: `${year}-${month}-${day}`, minutes, seconds: `${minutes}:${two(date.getSeconds())}` }
}

/**
 * A point in time as text; empty when it is none. The last flag that is set chooses the form, and a flag left out
 * counts as set: without flags it is "03-05 09:07", with four times false "2024-03-05 09:07:03".
 */
export function formatDate(
  time: number | string | Date,
  midnight: unknown = true,
  dateOnly: unknown = true,
  timeOnly: unknown = true,
  short: unknown = true,
): string {
  const moment = [new Date(time), withSlashes(String(time))].find(isValid)
  if (!moment) return ''
  const { month, day, date, minutes, seconds } = write(moment)
  if (short) return `${month}-${day} ${minutes}`
  if (timeOnly) return minutes
  if (dateOnly) return date
  if (midnight) return `${date} 00:00:00`
  return `${date} ${seconds}`
}

/** "2024-03-05" */
export const dayText = (time: number | string | Date): string => formatDate(time, false, true, false, false)
/** "2024-03-05 09:07:03" */
export const timeText = (time: number | string | Date): string => formatDate(time, false, false, false, false)

/** The day of a time as the back end has written it: "2024-03-05"; empty where it has none. */
export const dayOf = (time: string | null | undefined): string => String(time ?? '').slice(0, 10)

/** The back end writes its times as clocks in China show them, whatever the phone's own zone is. */
export function parseChinaTime(time: string | null | undefined): number {
  const text = String(time ?? '')
  if (/(z|[+-]\d\d:?\d\d)$/i.test(text)) return new Date(text.replace(' ', 'T')).getTime()
  const [year = Number.NaN, month = 1, day = 1, hours = 0, minutes = 0, seconds = 0] = (text.match(/\d+/g) ?? []).map(
    Number,
  )
  return Date.UTC(year, month - 1, day, hours - 8, minutes, seconds)
}

/** The templates' filter: a time in one of four forms, else the date alone; empty when it is no date. */
export function formatDateFilter(time: number | string | null | undefined, form?: unknown): string {
  const moment = parseTime(time)
  if (!moment) return ''
  const { year, month, day, date, minutes, seconds } = write(moment)
  switch (form) {
    case 1:
      return `${date} ${seconds}`
    case 2:
      return `${date} 00:00:00`
    case 3:
      return minutes
    case 4:
      return `${year}年${month}月${day}日`
    default:
      return date
  }
}
