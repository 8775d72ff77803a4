/*
 * Checks papers composed from a bank of forty made-up questions. Each query goes through
 * readRequest first, so the choice of kind is tested together with the drawing. The draws use the
 * default random source, so the table compares only how many distinct questions come out and what
 * they earn, while the listed paper is compared in order.
 */
import { expect, test } from 'vitest'
import type { Query } from '@/platform/pageStack'
import type { QuestionBankData, QuestionRecord } from '@/store'
import { composePaper } from './composePaper'
import { readRequest } from './examQuery'

/** Forty questions: 1 to 7 in section 11, the others in section 12. 20 to 22 are asked often, 23 is new. */
const questions = Array.from(
  { length: 40 },
  (_, place): QuestionRecord => ({
    id: place + 1,
    type: 1,
    title: '',
    contents: place < 7 ? '11' : 12,
    sprint_count: place >= 19 && place < 22 ? 3 : 1,
    q_type: place === 22 ? 1 : 0,
  }),
)
/**
 * Numbers and strings are mixed on purpose, since parents and sections are matched as text.
 * Section 11 has 7 questions for the 20 wanted, section 12 gives its 10: 17 in all.
 */
const templates = [
  { parent: 5, content: 11, qnum: 20, single_score: 2 },
  { parent: '5', content: '12', qnum: 10, single_score: 6 },
]
const bank = (extra_data: object = {}): QuestionBankData => ({
  results: { 5: questions },
  extra_data: { simplifys: [{ id: 9, high_frequency: 3 }], ...extra_data },
})

const compose = (query: Query, extra?: object, listed?: unknown[]) =>
  composePaper(bank(extra), readRequest({ content: '5', pageType: 'normal', duration: '5400', ...query }), listed)

// Without templates the total of 100 is shared by the number asked for, not drawn: 100 / 50 = 2,
// though only 40 questions exist.
test.each<[string, Query, object, size: number, points: unknown[]]>([
  ['by sections, as far as they go', {}, { templates }, 17, [2, 6]],
  ['a quick test from the whole bank', { questionType: '3', num: '30' }, { templates }, 30, [100 / 30]],
  ['an official paper of ten minutes', { duration: '600' }, { templates }, 17, [2, 6]],
  ['a bank that is too small', { num: '50' }, {}, 40, [2]],
  ['the sprint set', { pageType: 'chongci', highId: '3', num: '30' }, {}, 4, [undefined]],
  ['the sprint set again, known by its id', { pageType: 'chongci', simplifyid: '9', num: '30' }, {}, 4, [undefined]],
  ['a list without its bank', { pageType: 'chongci', questionType: '1', num: '8' }, {}, 8, [12.5]],
])('%s', (_, query, extra, size, points) => {
  const paper = compose(query, extra, [1, 2])
  expect(new Set(paper.map(({ question }) => question.id)).size).toBe(size)
  expect([...new Set(paper.map((place) => place.points))]).toEqual(points)
})

// The id makes the paper a listed one.
test('a listed paper keeps its order and its repeats; what the bank lacks is left out', () => {
  const query = { pageType: 'chongci', questionType: '1', id: '6' }
  const paper = compose(query, { templates }, [5, '9', 5, 77])
  expect(paper.map(({ question, points }) => [question.id, points])).toEqual([
    [5, 2],
    [9, 6],
    [5, 2],
  ])
})
