/*
 * Checks how amounts given as numbers or text are parsed, rounded to fen and written out again.
 */
import { expect, test } from 'vitest'
import { money, totalFen } from './money'

test.each([
  ['6800.00', '￥6800'],
  [19.9, '￥19.9'],
  ['19.90元', '￥19.9'],
  ['￥1,280.05', '￥1280.05'],
  [0, '￥0'],
  [-12.5, '-￥12.5'],
  ['面议', '面议'],
  [null, ''],
])('%j is shown as %s', (yuan, shown) => {
  expect(money(yuan)).toBe(shown)
})

test.each([
  ['unit', '6800.00', '6800元'],
  ['cents', '8000', '￥8000.00'],
  ['cents', -0.5, '-￥0.50'],
  ['voucher', 50, '¥50'],
  ['unit', '面议', '面议'],
] as const)('as %s, %j is shown as %s', (form, yuan, shown) => {
  expect(money(yuan, form)).toBe(shown)
})

test('sums in fen are exact', () => {
  const items = [
    { price: '19.90', count: 3 },
    { price: 0.1, count: 1 },
    { price: 0.2, count: 1 },
  ]
  // 5970 + 10 + 20 fen make 6000. The null price adds nothing, and the price without a count is
  // taken zero times.
  expect(money(totalFen([...items, { price: null, count: 2 }, { price: 5 }]) / 100)).toBe('￥60')
})
