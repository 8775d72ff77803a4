/** The columns of a picker for points in time, whose values are texts such as "2027-01-09 08:30". */
import type { TimeQuestion } from './questions'

const units = [
  { first: '1950', last: '2099', name: '年' },
  { first: '01', last: '12', name: '月' },
  { first: '01', last: '31', name: '日' },
  { first: '00', last: '23', name: '时' },
  { first: '00', last: '59', name: '分' },
]
const lengths = { year: 1, month: 2, date: 3, datetime: 5 }

const partsOf = (text: string) => text.split(/\D+/).filter(Boolean)

/** "2027", "01", "09" and so on; the back end's longer texts are cut. */
export function splitTime(text: string, kind: TimeQuestion['kind']): string[] {
  return partsOf(text).slice(0, lengths[kind])
}

export function joinTime([year, month, day, hour, minute]: readonly string[]): string {
  const date = [year, month, day].filter(Boolean).join('-')
  return hour ? `${date} ${hour}:${minute}` : date
}

function lastDay(year = '', month = ''): string {
  return String(new Date(Number(year), Number(month), 0).getDate())
}

/** What can be chosen beside the parts given, which are moved to the nearest possible ones. */
export function timeColumns({ kind, min = '', max = '' }: Omit<TimeQuestion, 'title'>, given: readonly string[]) {
  const lowest = partsOf(min)
  const highest = partsOf(max)
  const values: string[] = []
  const columns = units.slice(0, lengths[kind]).map(({ first, last, name }, at) => {
    // a bound holds for a part only as long as all greater ones stand at it
    const atBound = (bound: string[]) => values.every((value, index) => value === bound[index])
    const from = (atBound(lowest) && lowest[at]) || first
    const to = (atBound(highest) && highest[at]) || (at === 2 ? lastDay(values[0], values[1]) : last)
    const count = Math.max(1, Number(to) - Number(from) + 1)
    const options = Array.from({ length: count }, (_, index) => {
      const value = String(Number(from) + index).padStart(2, '0')
      return { text: value + name, value }
    })
    const wanted = given[at] ?? from
    values.push([from, wanted, to].sort()[1] ?? from)
    return options
  })
  return { columns, values }
}
