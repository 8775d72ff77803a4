import { expect, test } from 'vitest'
import { formatDate, formatDateFilter } from './dates'

const newYear = new Date(2024, 0, 1)

test.each([
  [[], '01-01 00:00'],
  [[false, false, false, false], '2024-01-01 00:00:00'],
  [[true, false, false, false], '2024-01-01 00:00:00'],
  [[false, true, false, false], '2024-01-01'],
  [[false, false, true, false], '00:00'],
  [[false, false, true, true], '01-01 00:00'],
  [[0, '', null, false], '2024-01-01 00:00:00'],
  [[false, true, false], '01-01 00:00'],
])('formatDate with the flags %j gives %s', (flags, text) => {
  expect(formatDate(newYear.getTime(), ...flags)).toBe(text)
})

test('formatDate keeps the time of day only where its form has one', () => {
  const time = '2024-03-05 09:07:03'
  expect(formatDate(time, false, false, false, false)).toBe(time)
  expect(formatDate(time, true, false, false, false)).toBe('2024-03-05 00:00:00')
  expect(formatDate('soon')).toBe('')
})

test.each([
  ['2024-3-5 8:07:09', 1, '2024-03-05 08:07:09'],
  ['2024-3-5 8:07:09', 2, '2024-03-05 00:00:00'],
  ['2024-3-5 8:07:09', 3, '08:07'],
  ['2024-3-5 8:07:09', 4, '2024年03月05日'],
  ['2024-3-5 8:07:09', '1', '2024-03-05'],
  ['2024-3-5 8:07:09', undefined, '2024-03-05'],
  ['2024-03-05', 1, '2024-03-05 00:00:00'],
  ['2024-03-05T08:07:09', 1, '2024-03-05 08:07:09'],
  [new Date(2024, 2, 5, 8, 7, 9).getTime(), 1, '2024-03-05 08:07:09'],
  ['暂无', 1, ''],
  [null, 1, ''],
])('the filter turns %s with form %j into %s', (text, form, result) => {
  expect(formatDateFilter(text, form)).toBe(result)
})
