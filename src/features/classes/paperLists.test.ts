/*
 * Checks which list an address stands for, given the list left for a test, and which page a
 * student's paper opens. Page opening is mocked, so the real route helpers run and their final
 * address and query can be compared.
 */
import { expect, test, vi } from 'vitest'
import { openPage } from '@/platform/pageStack'
import { openStudentPaper, placeOf } from './paperLists'
import type { StudentPaper } from './types'

// Vitest moves this above the imports, so the route helpers already get the mocked functions.
vi.mock('@/platform/pageStack', () => ({ openPage: vi.fn(), redirectPage: vi.fn() }))

test.each([
  [{ type: 'bjsj', classes_id: '12' }, {}, { type: 'bjsj', classes_id: '12' }],
  // the way back from a test names no class
  [
    { type: 'bjsj', name: '题库' },
    { type: 'bjsj', classes_id: '12' },
    { type: 'bjsj', name: '题库', classes_id: '12' },
  ],
  [{ type: 'bjsj' }, { type: 'wdzy', classes_id: '12' }, { type: 'bjsj' }],
  [{ type: 'wdzy', classes_id: '12' }, {}, { type: 'wdzy' }],
  [{}, {}, { type: 'wdzy' }],
] as const)('the list of %o after %o', (query, left, place) => {
  // The round trip through JSON drops undefined fields, such as a class that nobody named.
  expect(JSON.parse(JSON.stringify(placeOf(query, left)))).toEqual(place)
})

test('a paper leads to its test, with the time in seconds; once handed in to its review', () => {
  const paper = { id: 7, qnum: 20, duration: '30', content_name: '避碰' } as StudentPaper
  openStudentPaper(paper)
  expect(openPage).toHaveBeenLastCalledWith('/pages/exercise/chongci-test/chongci-tests', {
    content: 7,
    questionType: 1,
    num: 20,
    duration: 1800,
    pageType: 'teacher',
    real_id: 7,
    name: '避碰',
  })
  // With an exam, `testId` is the attempt's id, while `id` remains that of the paper.
  const exam = { id: 500_001 } as StudentPaper['exam']
  openStudentPaper({ ...paper, exam })
  expect(openPage).toHaveBeenLastCalledWith('/pages/exercise/exercise-answer', {
    testId: 500_001,
    num: 20,
    pageType: 'lookBack',
    id: 7,
    name: '避碰',
    qtype: 'teacher',
  })
})
