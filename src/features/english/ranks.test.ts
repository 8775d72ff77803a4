/*
 * Checks the display order of ranks and the content id each purpose takes.
 */
import { expect, test } from 'vitest'
import { contentFor, inDisplayOrder } from './ranks'

/**
 * Without the filter, '' would give one nameless rank instead of an empty list.
 */
const order = (names: string) => {
  const ranks = names
    .split(' ')
    .filter(Boolean)
    .map((name, id) => ({ id, name }))
  return inDisplayOrder(ranks)
    .map(({ name }) => name)
    .join(' ')
}

// First row: B and 轮机长 swap places, then 大管轮 moves behind 轮机长, and 三管轮 behind 大管轮.
test.each([
  ['A B 轮机长 三管轮 C 大管轮', 'A 轮机长 大管轮 三管轮 B C'],
  ['A B C 三管轮 大管轮', 'A C B 大管轮 三管轮'],
  ['大管轮 三管轮 A 轮机长', 'A 轮机长 大管轮 三管轮'],
  ['A B', 'A B'],
  ['', ''],
])('the ranks %s are shown as %s', (given, shown) => {
  expect(order(given)).toBe(shown)
})

test.each([
  ['值班水手', 2, 2],
  ['电子技工', 9, 2],
  ['991甲类船长', 9, 9],
  ['GMDSS', undefined, 9],
  ['轮机长', 9, 9],
])('%s practises the chapters of %s and looks back on the tests of %s', (name, chapters, records) => {
  // Id 9 is none of the content ids, so a result shows where it came from.
  const rank = { id: 9, name }
  const contents = [{ id: 1 }, { id: 2 }, { id: 3 }]
  expect(contentFor.chapters(rank, contents)).toBe(chapters)
  expect(contentFor.records(rank, contents)).toBe(records)
  expect(contentFor.interview(rank, contents)).toBe(3)
  expect(contentFor.interview(rank, [])).toBeUndefined()
})
