/*
 * Pages through 34 words while some are being learnt, and expects each exactly once and in order.
 */
import { expect, test } from 'vitest'
import { WORD_PAGE, wordPage } from './wordPages'

test.each([
  ['takes learnt words off its list', true],
  ['keeps them on it', false],
])('no word is skipped or comes twice, whether the back end %s', async (_case, drops) => {
  const all = Array.from({ length: 34 }, (_, place) => ({ id: place + 1 }))
  const learnt = new Set<number>()
  const load = async (offset: number) => {
    // Once words 1 to 7 are learnt and dropped, word 11 stands at index 3 instead of 10.
    const list = all.filter(({ id }) => !drops || !learnt.has(id))
    return { rows: list.slice(offset, offset + WORD_PAGE), total: list.length }
  }
  const seen: number[] = []
  for (let offset = 0; offset < all.length; offset += WORD_PAGE) {
    // `left` counts the learnt words in both cases, so the call doesn't tell whether the list
    // shrank.
    const { words } = await wordPage({ load, offset, held: new Set(seen), left: learnt.size })
    seen.push(...words.map(({ id }) => id))
    // seven of ten are learnt
    for (const { id } of words.slice(0, 7)) learnt.add(id)
  }
  expect(seen).toEqual(all.map(({ id }) => id))
})
