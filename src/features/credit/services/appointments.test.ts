import { expect, test } from 'vitest'
import type { Appointment } from './api'
import { byMonth } from './appointments'

test('years and months run forward, a month backward, all by the local calendar', () => {
  const at = (id: number, time: string) => ({ id, creation_time: time }) as Appointment
  // the last moment of a local year, which may be the next one elsewhere
  const newYearsEve = new Date(2026, 11, 31, 23, 59).toISOString()
  const groups = byMonth([
    at(4, '2027-01-09 10:00:00'),
    at(3, '2027-01-02 10:00:00'),
    at(2, newYearsEve),
    at(1, '2026-03-01 10:00:00'),
  ])
  const shown = groups.map(({ year, months }) => [
    year,
    ...months.map((one) => [one.month, ...one.appointments.map(({ id }) => id)]),
  ])
  expect(shown).toEqual([
    [2026, [3, 1], [12, 2]],
    [2027, [1, 4, 3]],
  ])
})
