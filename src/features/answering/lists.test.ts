/*
 * Checks the pure functions that choose and order questions: the list rules, the random order, the
 * joining of two halves and the review of an exam. One small bank and one input serve all rules,
 * and a row of the table changes only the fields it is about. Results are compared as ids in
 * order, so a wrong sort fails as well as a wrong choice.
 */
import { expect, test } from 'vitest'
import type { QuestionRecord } from '@/store'
import { reviewExam } from './examReview'
import { buildList, joinHalves, type ListInput, listRules, shuffleOpen } from './lists'

const question = (id: number, more: Partial<QuestionRecord> = {}): QuestionRecord => ({
  id,
  type: 1,
  title: '',
  contents: 7,
  node: null,
  rightkey: 'A',
  ...more,
})

/** One bank for all rules: each question is there for a few of them. */
const questions = [
  question(9, { sprint_count: 3 }),
  question(1),
  question(2, { q_type: 1 }),
  question(3, { q_type: '1', is_delete: 1 }),
  question(4, { node: 71, title_img: 'a.png', sprint_count: '2' }),
  question(5, { type: 7, is_delete: 1, title_img: 'b.png' }),
  question(6, { contents: 71, title_img: ' ' }),
  question(7, { contents: null }),
]
/**
 * Ids stand here as numbers and as texts, and both have to match. 404 belongs to no question and
 * must add nothing.
 */
const input: ListInput = {
  questions,
  listed: new Set(['9', '1', '404']),
  record: {
    answers: { 1: 'A', 9: 'B' },
    errorAnswers: { 9: 'B' },
    simplifyerrorAnswers: { 9: 'B', 4: 'C' },
    simplifyanswers: { 4: 'C' },
    errorCounts: { 9: 5, 4: 1 },
    dailyErrors: { '2027-01-01': { 4: 'C' }, '2026-12-31': { 9: 'B' } },
    dailyCollectQuestions: { '2027-01-01': [6] },
    dailyHiddenQuestions: { '2027-01-01': ['7', 9] },
    questionStarMark: { 6: 5, 1: 4 },
  },
  hidden: new Set(['7', '1']),
  collected: new Set(['6', '1', '2']),
  simulationErrors: new Set(['6', '9']),
  highId: 3,
  type: 'total',
  today: '2027-01-01',
}

// Questions 3 and 5 both have `is_delete` 1, yet only 3 is missing from `notDone`, which asks
// `isWithdrawn`; `tupian` reads the flag itself and drops 5. Today's hidden questions keep the
// bank's order, 9 before 7, while the total is sorted. With `highId` 3, `500weizuo` takes 9 for
// its count and 2 and 3 as new ones.
test.each<[keyof typeof listRules, Partial<ListInput>, number[]]>([
  ['notDone', {}, [2, 4, 5, 6]],
  ['zhangjie', { chapterId: '7' }, [9, 1, 2, 4, 5]],
  ['zhangjie', { nodeId: '71' }, [4, 6]],
  ['zhangjie', {}, [7]],
  ['yicuo', {}, [9, 1]],
  ['yizuo', {}, [9]],
  ['wuxing', {}, [6]],
  ['sixing', {}, []],
  ['myHide', {}, [1, 7]],
  ['myHide', { type: 'today' }, [9, 7]],
  ['myError', {}, [4, 9]],
  ['myError', { type: 'today' }, [4]],
  ['myError', { type: 'test_total' }, [6, 9]],
  ['myError', { type: 'count_1' }, [4]],
  ['myError', { type: 'count_5' }, [9]],
  ['myError', { type: 'unheard-of' }, []],
  ['myCollect', {}, [1, 2, 6]],
  ['myCollect', { type: 'today' }, [6]],
  ['myCollect', { type: 'collect_mark_none' }, [2]],
  ['myCollect', { type: 'collect_mark_4' }, [1]],
  ['newque', {}, [2, 3]],
  ['highque', {}, [4, 9]],
  ['tupian', {}, [4]],
  ['highcollect', {}, [1, 9]],
  ['500yizuo', { highId: 2 }, [4]],
  ['500weizuo', {}, [9, 2, 3]],
  ['500hide', { highId: 0 }, [1, 7]],
])('%s %o', (rule, change, ids) => {
  // `buildList` sorts the filtered copy, so the shared bank keeps its order for the next row.
  expect(buildList(listRules[rule], { ...input, ...change }).map(({ id }) => id)).toEqual(ids)
})

test('random practice brings the open questions first, each once, and the answered ones in order', () => {
  // A random value of 0 swaps each last place with the first: the open 9, 2, 3, 5, 6, 7 become 2,
  // 3, 5, 6, 7, 9.
  const list = shuffleOpen(questions, { 1: 'A', 4: 'B' }, () => 0)
  expect(list.slice(-2).map(({ id }) => id)).toEqual([1, 4])
  expect(new Set(list)).toEqual(new Set(questions))
  expect(list.slice(0, 2)).not.toEqual(questions.slice(0, 2))
})

test('two halves are joined without doubles, with the content of the own bank', () => {
  // Question 2 is in both halves: it keeps its place from the other half but takes the title of
  // its own.
  const own = [question(2, { title: 'own' }), question(3)]
  expect(joinHalves([question(1), question(2)], own).map(({ id, title }) => [id, title])).toEqual([
    [1, ''],
    [2, 'own'],
    [3, ''],
  ])
})

test("an exam is reviewed in the paper's order, its wrong questions in the bank's; unknown ids are left out", () => {
  // The empty object under 5 means that no part was answered wrongly, so 5 is not listed.
  const sheet = { errorQuestions: { 4: 'B', 1: 'C', 5: {} }, allTextIds: ['4', 404, 9], userAnswers: { 4: 'B' } }
  expect(reviewExam('viewError', sheet, questions).questions.map(({ id }) => id)).toEqual([1, 4])
  expect(reviewExam('lookBack', sheet, questions).questions.map(({ id }) => id)).toEqual([4, 9])
})
