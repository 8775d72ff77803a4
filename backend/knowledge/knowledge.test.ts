/*
 * Checks the outlines against the question banks and the assistant's search against typical
 * questions. The bare import of the index registers the outline passages; without it the search
 * would not have them to find.
 */
import { expect, test } from 'vitest'
import './index.ts'
import { sampleQuestions } from '../banks/questions.ts'
import { sampleBooks } from './outlines/books.ts'
import { findPassages } from './passages.ts'

test('every bank has an outline, and every knowledge point questions about it', () => {
  const books = sampleBooks(sampleQuestions('SampleTitleKey16'))
  const all = books.ofGroup('').flatMap(({ id }) => books.find(id) ?? [])
  // Lists the ids of outlines without points, so that a failure shows which ones they are.
  expect(all.filter(({ points }) => !points.length).map(({ id }) => id)).toEqual([])
  const silent = all.flatMap(({ points }) => points).filter(({ questions }) => !questions.length)
  expect(silent.map(({ id, title }) => `${id} ${title}`)).toEqual([])
})

test.each([
  ['分油机的比重环怎么选', '比重环选大还是选小'],
  ['雾中遇到来船怎么避让', '雾中没有直航船'],
  ['船员每天的休息时间是多少', '每天10小时，每周77小时'],
  ['滑油压力低怎么办', '滑油告诉你的事'],
  ['今天股票怎么样', undefined],
  ['帮我写一首情诗', undefined],
])('the assistant is asked: %s', (question, title) => {
  // Only the first passage counts. For questions off the subject the expected title is undefined,
  // which means that nothing may be found.
  expect(findPassages(question)[0]?.title).toBe(title)
})
