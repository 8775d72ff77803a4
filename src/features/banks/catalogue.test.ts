import { expect, test } from 'vitest'
import { isOutdated, parseCatalogue, positionOf } from './catalogue'

const ranks = Array.from({ length: 20 }, (_, index) => ({
  name: `rank ${index}`,
  contents_parent1: [{ id: index, name: '' }, ...(index === 3 || index === 5 ? [{ id: 99, name: '' }] : [])],
}))

test('14 seagoing ranks, 4 inland ones; a bank is found at its place within the tab', () => {
  const tabs = parseCatalogue(JSON.stringify(ranks))
  expect(tabs.map((list) => list.length)).toEqual([14, 4])
  expect(['2', '15', '99', '19'].map((id) => positionOf(tabs, id))).toEqual([2, 1, 5, undefined])
})

test.each([
  ['2024-05-06 15:04:06', '2024-05-06T07:04:05Z', true],
  ['2024-05-06 15:04:05', '2024-05-06T07:04:05Z', false],
  ['2024/5/6 15:04:06', '2024-05-06T07:04:05Z', true],
  ['2024-05-06T07:04:06Z', '2024-05-06T07:04:05Z', true],
  [undefined, '2024-05-06T07:04:05Z', false],
  ['2024-05-06 15:04:06', undefined, false],
])('changed %s in China, downloaded %s: outdated %s', (updated, downloaded, outdated) => {
  const bank = downloaded ? { downloadTime: '2024/1/1 00:00:00', downloadedAt: Date.parse(downloaded) } : undefined
  expect(isOutdated(updated, bank)).toBe(outdated)
})
