import { expect, test } from 'vitest'
import { plainMobile } from './checks'

test.each([
  ['138 0000 0000', '13800000000'],
  ['+86\u00a0138\u00a00000\u00a00000', '13800000000'],
  ['86-138-0000-0000', '13800000000'],
  ['\u202d008613800000000\u202c', '13800000000'],
  // an extension, another country's, one that is still being typed
  ['0411-82345678-801', '0411-82345678-801'],
  ['+1 345 678 9012', '+1 345 678 9012'],
  ['+86 138 0000', '+86 138 0000'],
])('the number %s is taken as %s', (typed, taken) => {
  expect(plainMobile(typed)).toBe(taken)
})
