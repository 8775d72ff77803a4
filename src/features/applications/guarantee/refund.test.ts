/*
 * Checks the countdown and the sum of a refund with fixed times and amounts.
 */
import { expect, test } from 'vitest'
import { countdownText, refundOf } from './refund'

const ASKED = '2027-01-01 08:00:00'
/**
 * Midnight in UTC is 08:00 in China, so this is the same moment as `ASKED`.
 */
const asked = Date.UTC(2027, 0, 1)

// Five days are 432000 s. After 7230 s, 424770 are left: 4 days, 21 hours and 59 minutes, the odd
// 30 s cut off. Six days would go below zero and stop there.
test.each([
  { after: 7200, text: '4天22时0分' },
  { after: 7230, text: '4天21时59分' },
  { after: 6 * 86_400, text: '0天0时0分' },
])('$after s after the request the company has $text, wherever the phone is', ({ after, text }) => {
  const now = asked + after * 1000
  for (const time of [ASKED, '2027-01-01T08:00:00+08:00']) expect(countdownText(time, now)).toBe(`倒计时：${text}`)
})

// 100.4 yuan are 10040 fen, half is 5020; with 80010 that makes 85030, or 850.3 yuan.
test('half of the service fee is added to the fen, and only to known amounts', () => {
  expect(refundOf('800', '100')).toEqual({ total: 850, service: 50 })
  expect(refundOf('800.1', '100.4')).toEqual({ total: 850.3, service: 50.2 })
  expect(refundOf('800', undefined)).toBeUndefined()
})
