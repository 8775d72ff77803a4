import { expect, test } from 'vitest'
import { isPayable } from './bountyAmount'

test('only an amount of money from one yuan on is ordered', () => {
  for (const amount of [1, 10, '1', '1.5', '50.25']) expect(isPayable(amount), String(amount)).toBe(true)
  for (const amount of [0, 0.5, '', '0.99', '1.2.3', '1.234', '1e3', '-5', 'NaN']) {
    expect(isPayable(amount), String(amount)).toBe(false)
  }
})
