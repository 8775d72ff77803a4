/*
 * Walks one user through two refusals and a reset, on a clock that the test moves by hand.
 */
import { afterEach, beforeAll, expect, test, vi } from 'vitest'
import { openStorage } from '@/platform/storage'
import { checkNeedShowReminder, getReminderMode, keepDismissal, resetReminderData } from './reminderRules'

beforeAll(() => openStorage('reminder'))
afterEach(() => vi.useRealTimers())

test('after the first no two days go by, after the second the home tab is silent', () => {
  vi.useFakeTimers({ toFake: ['Date'] })
  const isDueAfter = (hours: number) => {
    // Hours add up from call to call: 47.9 and 0.1 reach the 48 that are needed.
    vi.setSystemTime(Date.now() + hours * 3_600_000)
    return getReminderMode() === 'normal' && checkNeedShowReminder()
  }
  expect(isDueAfter(0)).toBe(true)
  keepDismissal()
  expect(isDueAfter(47.9)).toBe(false)
  expect(isDueAfter(0.1)).toBe(true)
  keepDismissal()
  // Past 168 hours the check alone would be true; the mode keeps this false.
  expect(isDueAfter(1000)).toBe(false)
  resetReminderData()
  expect(isDueAfter(0)).toBe(true)
})
