/*
 * Checks the wait between two refreshes of a post and the text that tells it, with one fixed
 * moment as both the clock and the base of each last refresh.
 */
import { expect, test } from 'vitest'
import { timeToWait, waitText } from './cooldown'

const HOUR = 3_600_000
const now = Date.now()

test.each([
  ['a post never refreshed', undefined, true, 0],
  ['just refreshed', now, true, 3 * HOUR],
  ['a company after three hours to the point', now - 3 * HOUR, true, 0],
  ['anybody else by then', now - 3 * HOUR, false, 3 * HOUR],
  ['a clock set back', now + HOUR, true, 4 * HOUR],
])('%s', (_, last, company, left) => {
  expect(timeToWait(last, now, company)).toBe(left)
})

test('the text counts whole minutes', () => {
  // One millisecond short of three hours is still 2 hours 59 minutes, as both parts are rounded
  // down.
  expect(waitText(3 * HOUR - 1)).toBe('请您2时59分后重试')
  expect(waitText(30_000)).toBe('请您0时0分后重试')
})
