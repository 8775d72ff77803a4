import { expect, test } from 'vitest'
import { FIRST, LAST, stepFrom } from './videoOrder'

test.each([
  { ids: [5, 7, 9], current: 7, by: 1, gives: { place: 2 } },
  { ids: [5, 7, 9], current: '7', by: -1, gives: { place: 0 } },
  { ids: [5, 7, 9], current: 9, by: 1, gives: { end: LAST } },
  { ids: [5, 7, 9], current: 5, by: -1, gives: { end: FIRST } },
  // not of the collection
  { ids: [5, 7, 9], current: 4, by: 1, gives: { place: 0 } },
  { ids: [5, 7, 9], current: 4, by: -1, gives: { place: 0 } },
  { ids: [5], current: 4, by: 1, gives: { end: LAST } },
  // the collection has yet to arrive
  { ids: [], current: 4, by: 1, gives: { end: LAST } },
  { ids: [], current: 4, by: -1, gives: undefined },
] as const)('from $current in $ids by $by', ({ ids, current, by, gives }) => {
  expect(stepFrom(ids, current, 0, by)).toEqual(gives)
})
