/*
 * Runs the list against a mocked `load` and checks both the points held and the pieces asked for,
 * so a needless or repeated request fails as surely as a gap.
 */
import { expect, test, vi } from 'vitest'
import { type LoadPoints, pointList } from './pointList'

/** A book of ten points on a back end that sends at most `most` at a time. */
const book = Array.from({ length: 10 }, (_, at) => ({ id: at + 1 }))
function open({ most = 10 } = {}) {
  const load = vi.fn<LoadPoints>(async ({ offset, limit } = { offset: 0, limit: 10 }) => ({
    rows: book.slice(offset, offset + Math.min(limit, most)),
    total: book.length,
  }))
  const list = pointList(load)
  return { ...list, load, ids: () => list.points.value.map(({ id }) => id) }
}

test('reading on fetches each piece once, and a failed one again before any further', async () => {
  const { hold, prepare, load, ids } = open()
  await hold(0)
  load.mockRejectedValueOnce(new Error('no network'))
  vi.spyOn(console, 'error').mockImplementationOnce(() => {})
  prepare(1)
  prepare(1) // a second swipe while the first one's request runs
  await vi.waitFor(() => expect(load).toHaveBeenCalledTimes(2))
  await Promise.resolve()
  for (const place of [2, 3, 4, 5, 6, 7, 8, 9]) {
    await hold(place)
    prepare(place)
    await vi.waitFor(() => expect(ids()).toEqual(book.slice(0, ids().length).map(({ id }) => id)))
  }
  expect(ids()).toHaveLength(10)
  // The piece at 3 fails once and is asked for again; the one at 9 brings the last point.
  expect(load.mock.calls.map(([piece]) => piece?.offset)).toEqual([0, 3, 3, 6, 9])
})

test('a jump fetches the whole book once, also where the back end sends it in pieces', async () => {
  const whole = open()
  await whole.hold(0)
  await whole.hold(8)
  await whole.hold(9)
  // With three points held, place 8 is past 3 + 3, so the call goes out without a piece. Place 9
  // is then already there.
  expect(whole.load.mock.calls).toEqual([[{ offset: 0, limit: 3 }], [undefined]])

  const pieces = open({ most: 4 })
  // The whole-list request brings only 4, so pieces at 4 and 7 fill the rest.
  await pieces.hold(9)
  expect(pieces.ids()).toEqual(book.map(({ id }) => id))
})
