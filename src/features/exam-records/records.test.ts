/*
 * Pins the edges of the bands, the times and the rounding, one pair for each case.
 */
import { expect, test } from 'vitest'
import { bandOf, pastRate, pastScore, placesOf, spokenTime } from './records'

// 86461 seconds are a day, a minute and a second, of which the day is dropped.
test.each([
  [bandOf(20), '非常低'],
  [bandOf(20.5), '很低'],
  [bandOf(95), '合格'],
  [bandOf(95.5), '很高'],
  [spokenTime(3725), '1时2分5秒'],
  [spokenTime(86_461), '0时1分1秒'],
  [placesOf([{ name: '陈', totalPoints: '120分' }])[0]?.score, '100.0'],
  [pastScore('87.5000'), '87.50'],
  [pastScore('92'), '92'],
  [pastRate(0.875), '87.50'],
])('%s is %s', (written, wanted) => {
  expect(written).toBe(wanted)
})
