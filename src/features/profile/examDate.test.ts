import { expect, test } from 'vitest'
import { daysUntil, examDates } from './examDate'

const evening = new Date(2027, 2, 5, 23, 30)

test.each([
  ['2027-03-06', 1],
  ['2027-04-05', 31],
  ['2027-03-05', 0],
  ['2027-01-01', 0],
  ['', 0],
])('on the evening of 5 March %s is %i days away', (date, days) => {
  expect(daysUntil(date, evening)).toBe(days)
})

test('an exam can be planned for two years', () => {
  expect(examDates(evening)).toEqual({ min: '2027-03-05', max: '2029-03-05' })
})
