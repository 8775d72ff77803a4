import { expect, test } from 'vitest'
import { bornOf, isPlausible } from './idCard'

test.each([
  ['330903198806124517', '1988-06-12', true],
  ['33090320101231451x', '2010-12-31', true],
  ['330903201101014517', '2011-01-01', false],
  ['330903194906124517', '1949-06-12', false],
  ['330903880612451', undefined, false],
  ['330903198813124517', undefined, false],
  ['', undefined, false],
])('%s: born %s', (idNumber, birthday, plausible) => {
  const born = bornOf(idNumber, 2026)
  expect(born?.birthday).toBe(birthday)
  expect(isPlausible(born)).toBe(plausible)
})
