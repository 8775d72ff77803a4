/*
 * Follows an exam from its answers to its records: answers go into a sheet one by one, the sheet
 * becomes a result, and mistakes, history and the verdict are taken from that. `sit` runs this
 * path for plain questions, while composite ones are applied by hand.
 */
import { expect, test } from 'vitest'
import type { Answer, PreparedQuestion } from '@/features/answering'
import { addHistory, applyAnswer, buildResult, mergeMistakes, newSheet, passed } from './sheet'

const plain = (id: number) => ({ id, type: 1, rightkey: 'A', children: [] }) as unknown as PreparedQuestion
const composite = {
  id: 99,
  type: 7,
  rightkey: '',
  children: [1, 2, 3].map((id) => ({ id, rightkey: 'A ' })),
} as unknown as PreparedQuestion

/** A paper of plain questions with equal shares of 100 points, so many of them right and wrong. */
function sit(size: number, right: number, wrong = 0) {
  // Ids count from 0, the right answers first. applyAnswer gives back a new sheet, so each step
  // must take up the last one.
  let sheet = newSheet(Array.from({ length: size }, (_, id) => id))
  for (let id = 0; id < right + wrong; id++) sheet = applyAnswer(sheet, plain(id), id < right ? 'A' : 'B', 100 / size)
  return buildResult(sheet, { totalCount: size, passMark: 60, total: 100 }, Date.parse('2026-03-07T09:05:30'))
}

// The limit of the history is 40 points, inclusive: 18 of 45 just stay, 35 of 90 don't.
test.each([
  { size: 30, right: 18, score: 60, pass: true, kept: true },
  { size: 30, right: 30, score: 100, pass: true, kept: true },
  { size: 45, right: 18, score: 40, pass: false, kept: true },
  { size: 90, right: 35, score: 38.8889, pass: false, kept: false },
  { size: 30, right: 0, score: 0, pass: false, kept: false },
])('$right of $size right are $score points', ({ size, right, score, pass, kept }) => {
  const result = sit(size, right)
  expect([result.score, passed(result)]).toEqual([score, pass])
  expect(addHistory([], result, 12, 5)).toHaveLength(kept ? 1 : 0)
})

test('parts of composite questions add up to the pass mark, and records of old rounding pass, too', () => {
  let sheet = newSheet([])
  // 58 points of plain questions, and three times two parts of three
  for (const id of [1, 2]) sheet = applyAnswer(sheet, plain(id), 'A', 29)
  // Each earns two thirds of its one point, unrounded, so three of them add exactly 2 to the 58.
  // The keys' trailing space is trimmed before comparing.
  for (const id of [3, 4, 5]) sheet = applyAnswer(sheet, { ...composite, id }, { 1: 'A', 2: 'A', 3: 'B' }, 1)
  expect(sheet.totalScore).toBe(60)
  // Points are compared at three decimals: 59.9999 becomes 60, 59.99 stays below.
  expect([59.9999, 59.99].map((score) => passed({ score, customsScore: 60 }))).toEqual([true, false])
})

test('a composite question earns a share for each right part, and stays a mistake while one is wrong', () => {
  // Every row is the whole answer and replaces the one before; two of three parts earn 2 × 2/3,
  // rounded to 1.3333.
  const answers: [Answer, score: number, errors: object][] = [
    [{ 1: 'B' }, 0, { 99: { 1: 'B' } }],
    [{ 1: 'B', 2: 'A', 3: 'A' }, 1.3333, { 99: { 1: 'B' } }],
    [{ 1: 'A', 2: 'A', 3: 'A' }, 2, {}],
  ]
  let sheet = newSheet([99])
  for (const [answer, score, errors] of answers) {
    sheet = applyAnswer(sheet, composite, answer, 2)
    expect(sheet).toMatchObject({ totalScore: score, answeredCount: Object.keys(answer).length })
    expect(sheet.errorQuestions).toEqual(errors)
  }
})

test('a mistake made twice is listed once, as a text', () => {
  // Ids 1 and 2 are wrong here; the number 1 is already known and keeps its place.
  expect(mergeMistakes([1, '7'], sit(3, 1, 2))).toEqual(['1', '7', '2'])
})

test('without a pass mark of its own an exam passes at 80', () => {
  const exams = [{ score: 92, customsScore: 70 }, { score: 75, customsScore: 70 }, { score: 60, customsScore: 0 }, {}]
  // A mark of 0 counts as none, so 60 points fail against 80.
  expect(exams.map(passed)).toEqual([true, true, false, false])
})
