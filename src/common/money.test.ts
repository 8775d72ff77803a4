import { expect, test } from 'vitest'
import { money, toFen } from './money'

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

test('sums in fen are exact', () => {
  expect(money((3 * toFen('19.90') + toFen(0.1) + toFen(0.2) + toFen(null)) / 100)).toBe('￥60')
})
