import { expect, test } from 'vitest'
import { markSpoken, reviewStatus, withLetter } from './marks'
import { readAnswer, readQuestion } from './questions'
import { bandOf, speakingPoints } from './scores'
import { pointsOf } from './testAnswers'

const passage = readQuestion(
  {
    id: 7,
    type: '7',
    singleScore: 10,
    children: JSON.stringify([
      { id: 1, rightkey: 'A', option: [{ option: 'A', value: 'yes' }] },
      { id: 2, rightkey: 'B', option: [] },
    ]),
  },
  { plain: true },
)
const [first, second] = passage.parts

test.each([
  ['B', { letter: 'B' }],
  ['AC', { letter: 'AC' }],
  ['{"overall":80}', { score: { overall: 80 } }],
  ['{"1":"A","2":null}', { parts: { 1: 'A' } }],
  ['', {}],
  [null, {}],
  ['not sent', {}],
  ['[1]', {}],
])('a stored answer %j never breaks its page', (answer, read) => {
  expect(readAnswer(answer)).toEqual(read)
})

test('what is answered stays, a passage part by part', () => {
  expect(withLetter({}, { id: 1 }, 'A')).toBe('A')
  expect(withLetter({ 1: 'B' }, { id: 1 }, 'A')).toBeUndefined()
  expect(withLetter({ 7: { 1: 'A' } }, passage, 'C', second)).toEqual({ 1: 'A', 2: 'C' })
  expect(withLetter({ 7: { 1: 'A' } }, passage, 'C', first)).toBeUndefined()
})

test('what is said aloud takes the place of no letters, and a passage keeps its mistakes', () => {
  const chapter = { answers: { 7: { 1: 'A', 2: 'C' }, 8: 'B' }, wrong: { 7: { 2: 'C' }, 8: 'B' } }
  for (const id of [7, 8, 9]) markSpoken(chapter, id)
  expect(chapter).toEqual({ answers: { 7: { 1: 'A', 2: 'C' }, 8: 'B', 9: 'A' }, wrong: { 7: { 2: 'C' }, 8: 'B' } })
})

test('in a test that is over a spoken answer is not wrong, and a passage is right when all of it is', () => {
  const status = (answer: string, type = 6) => reviewStatus(readQuestion({ id: 1, type, rightkey: 'A', answer }))
  expect([status('{"overall":20}'), status(''), status('A', 1), status('B', 1)]).toEqual([1, 4, 1, 0])
  const letters: (Record<string, string> | undefined)[] = [{ 1: 'A', 2: 'B' }, { 1: 'A' }, undefined]
  expect(letters.map((parts) => reviewStatus({ ...passage, stored: { parts } }))).toEqual([1, 0, 4])
})

const OFFICERS = 600054
const ENGINEERS = 600052
test.each([
  [6, 1, OFFICERS, 69.9, 0],
  [6, 1, OFFICERS, 70, 1],
  [10, 20, ENGINEERS, 9, 0],
  [10, 20, ENGINEERS, 10, 1],
  [10, 20, ENGINEERS, 81, 18],
  [10, 20, ENGINEERS, 82, 19],
  [10, 20, ENGINEERS, 89, 19],
  [10, 20, ENGINEERS, 90, 20],
  [10, 10, OFFICERS, 47, 4],
  [10, 10, OFFICERS, 59, 5],
  [10, 10, OFFICERS, 60, 6],
  [10, 10, OFFICERS, 90, 10],
  [5, 5, OFFICERS, 4.5, 4.5],
  [10, 10, 602_051, 17, 1.7],
  [10, 20, 602_051, 85, 17],
  [10, 20, 602_051, 100, 20],
])('a question of type %i worth %i in %i: %f gives %f', (type, points, content, overall, expected) => {
  expect(speakingPoints(overall, { type, points }, content)).toBe(expected)
})

test('a passage keeps the points of its right parts, whichever was answered last', () => {
  const points = (letters: Record<string, string>) => pointsOf(passage, letters, OFFICERS)
  expect([points({ 1: 'A' }), points({ 1: 'A', 2: 'C' }), points({ 1: 'A', 2: 'B' })]).toEqual([5, 5, 10])
})

test('the bands of a score', () => {
  const names = [54, 55, 69.5, 70, 84, 85].map((score) => bandOf(score).name)
  expect(names).toEqual(['待提高', '中等', '中等', '良好', '良好', '优秀'])
})
