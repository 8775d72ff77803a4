/*
 * Checks the calendar's day arithmetic for month and week views, going from a day to its period
 * and back to the days shown.
 */
import { expect, test } from 'vitest'
import { daysOfPeriod, periodOf, sameDayIn, startOfPeriod, weekdays } from './calendarDays'

/**
 * The column of Sunday, counted from 0: as the last one it leaves column 0 to Monday.
 */
const MONDAY_FIRST = 6

test.each([
  ['2024-01-31', 'open', '2024-01-01 to 2024-02-04', '2024-02-01'],
  ['2021-02-14', 'open', '2021-02-01 to 2021-02-28', '2021-03-01'],
  ['2024-09-10', 'open', '2024-08-26 to 2024-10-06', '2024-10-01'],
  ['2023-12-31', 'open', '2023-11-27 to 2023-12-31', '2024-01-01'],
  ['2024-01-03', 'close', '2024-01-01 to 2024-01-07', '2024-01-08'],
  ['2024-03-31', 'close', '2024-03-25 to 2024-03-31', '2024-04-01'],
] as const)('%s in view "%s" stands among %s; the next period begins on %s', (day, mode, shown, next) => {
  const period = periodOf(day, mode, MONDAY_FIRST)
  // September 2024 begins on a Sunday, so its first row reaches back to Monday, 26 August.
  const days = daysOfPeriod(period, mode, MONDAY_FIRST)
  expect(`${days[0]} to ${days.at(-1)}`).toBe(shown)
  expect(startOfPeriod(period + 1, mode, MONDAY_FIRST)).toBe(next)
})

test('the columns follow the place of Sunday, and a shorter month ends the day', () => {
  expect([6, 0, 1].map((sunday) => weekdays(sunday).join(''))).toEqual([
    '一二三四五六日',
    '日一二三四五六',
    '六日一二三四五',
  ])
  const sundays = daysOfPeriod(periodOf('2024-09-10', 'open', 0), 'open', 0)
  expect(sundays[0]).toBe('2024-09-01')
  // February 2024 has 29 days, and min(29, 31) gives the 29th.
  expect(sameDayIn(periodOf('2024-02-01', 'open', 0), '2024-01-31')).toBe('2024-02-29')
})
