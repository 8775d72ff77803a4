/*
 * Pins the exact JSON text of a report, key order included, for all three states of a tick.
 */
import { expect, test } from 'vitest'
import { reportText } from './reports'

test('a report tells an untouched reason from one that was ticked and unticked', () => {
  expect(reportText([true, false, undefined, undefined], '收中介费')).toBe(
    '{"reson1":"true","reson2":"","reson3":false,"reson4":false,"note":"收中介费"}',
  )
})
