/*
 * Checks the figures of a finished run as pure arithmetic: how time, accuracy, remaining questions
 * and progress are rounded and kept within bounds, and what comes out where nothing was stored.
 */
import { expect, test } from 'vitest'
import { runSummary } from './runSummary'

const SECOND = 1000
const HOUR = 3600 * SECOND

// Two rows traced: 199 right of 200 is 99.5, which rounds up to 100 but is held at 99 because of
// the mistake. 25 hours are 90000 seconds, and 90000 % 86400 leaves 3600, so the clock shows
// 01:00:00.
test.each([
  // lasted, answers, wrong, done, of → time, accuracy, remaining, progress
  ['a run', HOUR + 303 * SECOND, 10, 3, 50, 120, '01:05:03', 70, 70, 41],
  ['accuracy is rounded up, time and progress down', 59_600, 3, 1, 29, 100, '00:00:59', 67, 71, 29],
  ['one mistake in many', 0, 200, 1, 0, 200, '00:00:00', 99, 200, 0],
  ['a whole accuracy stays', 0, 100, 93, 0, 100, '00:00:00', 7, 100, 0],
  ['more than a day', 25 * HOUR, 1, 0, 100, 100, '01:00:00', 100, 0, 100],
  ['no answer', 5 * SECOND, 0, 0, 0, 0, '00:00:05', 0, 0, 0],
  ['a bank that has become smaller', 0, 0, 0, 120, 100, '00:00:00', 0, 0, 100],
])('%s', (_, lasted, currentIndex, errorNum, done, qnum, time, accuracy, remaining, progress) => {
  const visit = { startTime: 1_700_000_000_000, endTime: 1_700_000_000_000 + lasted, currentIndex, errorNum }
  expect(runSummary(visit, { qnum, done })).toEqual({ time, accuracy, remaining, progress })
})

test('a run that left nothing behind counts as none', () => {
  const visit = { startTime: '', endTime: 1_700_000_000_000, currentIndex: '', errorNum: '' } as const
  expect(runSummary(visit, { qnum: 5, done: 1 })).toMatchObject({ time: '00:00:00', accuracy: 0 })
})
