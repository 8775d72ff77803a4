/*
 * Checks that the outlines fit the question banks, so that no outline lacks points and no point
 * lacks questions, and that a question in plain words finds the right passage first.
 */
import { expect, test } from 'vitest'
import './knowledge.ts'
import { sampleBooks } from './outlines/books.ts'
import { findPassages } from './passages.ts'
import { sampleQuestions } from './questions.ts'

test('every bank has an outline, and every knowledge point questions about it', () => {
  const books = sampleBooks(sampleQuestions('SampleTitleKey16'))
  const all = books.ofGroup('').flatMap(({ id }) => books.find(id) ?? [])
  // Comparing the ids with an empty list makes a failure name the outlines concerned.
  expect(all.filter(({ points }) => !points.length).map(({ id }) => id)).toEqual([])
  const silent = all.flatMap(({ points }) => points).filter(({ questions }) => !questions.length)
  expect(silent.map(({ id, title }) => `${id} ${title}`)).toEqual([])
})

test('the assistant finds what the outlines say', () => {
  expect(findPassages('分油机的比重环怎么选')[0]?.title).toBe('比重环选大还是选小')
})
