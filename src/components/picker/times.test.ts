import { expect, test } from 'vitest'
import { joinTime, splitTime, timeColumns } from './times'

test.each([
  { kind: 'date', given: '2027-02-31', values: '2027-02-28', last: '28' },
  { kind: 'date', given: '2028-02-31 09:05:00', values: '2028-02-29', last: '29' },
  { kind: 'date', given: '2030-12-31', max: '2029-03-05', values: '2029-03-05', last: '05' },
  { kind: 'date', given: '2029-02-28', max: '2029-03-05', values: '2029-02-28', last: '28' },
  { kind: 'date', given: '2020-01-01', min: '2027-06-15', values: '2027-06-15', last: '30' },
  { kind: 'year', given: '1900', min: '1967-03-02', max: '2029', values: '1967', last: '2029' },
  { kind: 'month', given: '', min: '2027-01-09', max: '2032-01-09', values: '2027-01', last: '12' },
  { kind: 'datetime', given: '2027-01-09T23:59', max: '2027-01-09 18:30', values: '2027-01-09 18:30', last: '30' },
] as const)('$kind of "$given" is moved into its bounds: $values', ({ given, values, last, ...question }) => {
  const picked = timeColumns(question, splitTime(given, question.kind))
  expect(joinTime(picked.values)).toBe(values)
  expect(picked.columns.at(-1)?.at(-1)?.value).toBe(last)
})
