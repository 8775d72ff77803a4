import { expect, test } from 'vitest'
import { chapterFacts, practiceFacts, syncFacts } from './bankFacts'

const ids = (from: number, count: number) => Array.from({ length: count }, (_, index) => from + index)
const answers = (list: number[]) => Object.fromEntries(list.map((id) => [id, 'A']))

test.each([
  [
    'some answered, some hidden, some both',
    { answers: answers(ids(1, 30)), errorAnswer: answers(ids(1, 6)) },
    ids(26, 10),
    65,
    25,
    10,
    24,
  ],
  ['wrong only in other lists', { answers: answers([1, 2]), errorAnswers: answers([1]) }, [], 98, 2, 0, 2],
  [
    'an emptied composite is still wrong',
    { answers: { 1: {}, 2: 'A' }, errorAnswer: { 1: {} } },
    ['2', 3],
    97,
    1,
    2,
    1,
  ],
  ['of the other half, or taken away since', { answers: answers([1, 201, 999]) }, [201, 999], 99, 1, 1, 1],
  ['damaged records', { answers: '' }, '', 100, 0, 0, 0],
])('practice: %s', (_, record, hidden, undone, done, hiddenNum, accuracy) => {
  const questions = (list: number[]) => list.map((id) => ({ id, type: 1, title: '' }))
  const content = { results: { 12: questions(ids(1, 100)), 13: questions(ids(200, 9)) } }
  const facts = practiceFacts({ contentsId: '12', otherId: 13 }, content, record, hidden)
  expect(facts).toEqual({ undone, done, hidden: hiddenNum, accuracy })
})

test("chapters count their own questions' answers, as numbers or texts, and their sections", () => {
  const question = (id: number, contents: unknown) => ({ id, type: 1, title: '', contents })
  const bank = {
    results: { 12: [...ids(1, 20).map((id) => question(id, 7)), question(21, '8 '), question(22, null)] },
    extra_data: {
      contents: [
        { id: 7, name: 'a', qnum: 20, parent1: 12 },
        null,
        { id: '8', name: 'b', qnum: 1, parent1: '12' },
        { id: 9, name: 'other', qnum: 1, parent1: 13 },
      ],
      nodes: [{ id: 71, name: 's', qnum: 20, content: 7 }],
    },
  }
  const record = { answers: answers(ids(1, 8)), errorAnswers: answers([1, 2, 21]) }
  expect(chapterFacts('12', bank, record)).toMatchObject([
    { id: 7, practicedNum: 8, accuracy: '75.0', sections: [{ id: 71 }] },
    { id: '8', practicedNum: 0, accuracy: '0', sections: [] },
  ])
})

test('a question answered in the ordinary lists and in the sprint set is synchronised once', () => {
  const offlineExamData = {
    answers: answers([1, 2]),
    simplifyanswers: answers([2, 3]),
    errorAnswers: answers([1]),
    simplifyerrorAnswers: answers([1]),
  }
  const empty = {
    collectedQuestionIds: [],
    hiddenQuestionIds: [],
    examHistory: [],
    simulationErrorIds: [],
    noteQuestionIds: [],
    simplifyNum: {},
    noteStatistics: {},
  }
  expect(syncFacts({ ...empty, offlineExamData })).toMatchObject({ myexamdata: 3, myerror: 1 })
})
