import { expect, test } from 'vitest'
import { percentOf } from './singleQuestionApi'

test.each([
  [0.57, 57],
  [0.12345, 12.34],
  [0.5, 50],
  [0.0005, 0.05],
  [1, 100],
  [undefined, 0],
])('a share of %s is %s %%', (share, percent) => {
  expect(percentOf(share)).toBe(percent)
})
