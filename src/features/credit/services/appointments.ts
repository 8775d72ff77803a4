/** Booked services, for the lists that show them. */
import { formatDateFilter, parseTime } from '@/common/dates'
import type { Appointment } from './api'

export const nameOf = ({ title }: Appointment) => `${title}-预约成功`
/** On the user's own calendar, by which they are grouped, too */
export const dayOf = ({ creation_time }: Appointment) => formatDateFilter(creation_time)

interface Year {
  year: number
  months: { month: number; appointments: Appointment[] }[]
}

/** Years and months from the earliest on; within a month in the given order. */
export function byMonth(appointments: readonly Appointment[]): Year[] {
  const years = new Map<number, Map<number, Appointment[]>>()
  for (const appointment of appointments) {
    const time = parseTime(appointment.creation_time)
    if (!time) continue
    const months = years.get(time.getFullYear()) ?? new Map<number, Appointment[]>()
    years.set(time.getFullYear(), months)
    const month = time.getMonth() + 1
    months.set(month, [...(months.get(month) ?? []), appointment])
  }
  const inOrder = <Value>(map: Map<number, Value>) => [...map].sort(([a], [b]) => a - b)
  return inOrder(years).map(([year, months]) => ({
    year,
    months: inOrder(months).map(([month, rows]) => ({ month, appointments: rows })),
  }))
}
