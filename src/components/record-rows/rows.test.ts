/*
 * Checks the salary text and the ship facts that both job record shapes are turned into.
 */
import { expect, test } from 'vitest'
import { jobRow, serviceJobRow } from './rows'

// The start decides: without one the salary is 电议, even with an end of 8000 or a finished range.
test.each([
  [jobRow({ salaryType: 2, salaryStart: 5000, salaryEnd: '8000' }), '￥5000-8000'],
  [jobRow({ salaryType: '1', salaryStart: '3000', salaryEnd: null }), '$3000-'],
  [jobRow({ salaryType: 1, salaryStart: null, salaryEnd: 8000 }), '电议'],
  [jobRow({ salaryType: 2, salaryStart: '', salaryEnd: '' }), '电议'],
  // a range typed before the company chose to negotiate
  [jobRow({ salaryType: 0, salaryStart: 5000, salaryEnd: 8000 }), '电议'],
  [serviceJobRow({ salary_type: 1, salary_start: 3000, salary_range: '3000-5000' }), '$3000-5000'],
  [serviceJobRow({ salary_type: 1, salary_range: '3000-5000' }), '电议'],
])('the salary of %o', (row, salary) => {
  expect(row.value).toBe(salary)
})

test('a ship says what is known of it', () => {
  expect(serviceJobRow({ tonnage: 30000, build_date: '2012-05-01' }).facts).toEqual([
    '30000吨',
    undefined,
    undefined,
    '2012年建造',
  ])
  // A missing tonnage or date becomes an empty text through `withUnit`, while type and route pass
  // as they are.
  expect(jobRow({ shipType: '散货船' }).facts).toEqual(['', '散货船', undefined, ''])
})
