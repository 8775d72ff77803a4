import { expect, test } from 'vitest'
import { isNewer } from './versions'

test.each([
  ['4.1.1', '4.1.1', false],
  ['2.10.0', '2.9.9', true],
  ['1.2.100', '1.3.0', false],
  ['1.3.0', '1.2.100', true],
  ['1.9.9', '2.0.0', false],
  ['soon', '1.0.0', false],
  ['3.0', '2.0.0', false],
])('%s is newer than %s: %s', (published, running, newer) => {
  expect(isNewer(published, running)).toBe(newer)
})
