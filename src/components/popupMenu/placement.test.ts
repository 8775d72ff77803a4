import { expect, test } from 'vitest'
import { anchorOf, placementOf } from './placement'

test('the pointer is on the side of the anchor, which keeps clear of the edges', () => {
  const at = (x: number, y: number) => placementOf({ x, y, dynamic: true }, 400, 800)
  expect([at(300, 700), at(100, 100), at(300, 100), at(100, 700)]).toEqual([
    'bottom-end',
    'top-start',
    'top-end',
    'bottom-start',
  ])
  expect([at(200, 700), at(300, 400)]).toEqual(['top-start', 'top-end'])
  expect(anchorOf({ x: 5, y: 795, dynamic: true, gap: 20 }, 400, 800)).toEqual({ x: 20, y: 780 })
  expect(anchorOf({ x: 75, y: 150 }, 750, 800)).toEqual({ x: 150, y: 300 })
})
