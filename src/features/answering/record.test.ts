/*
 * Checks how the practice record changes as questions are answered, marked, taken off the wrong
 * ones or started over, and how the jump grid judges them. Most tests start from a small record,
 * run one change function under the write rules of a real row of `runs`, and compare the parts of
 * the record that matter. The change functions alter the record they are given and return it, so
 * each test builds its own or clones one. The log test replays stored entries through `enter`, and
 * the last two tests let two phones diverge from one agreed record before `mergeRecord` joins
 * them.
 */
import { expect, test } from 'vitest'
import { mergeRecord } from '@/common/practiceRecord'
import type { QuestionRecord } from '@/store'
import { applyAnswer, forgetErrors, type GivenAnswer, OPEN, RIGHT, statusOf, WRONG, type Writes } from './record'
import { type Entry, enter } from './recordLog'
import { startOver } from './resetRun'
import { type Run, runs } from './runs'
import type { OfflineExamData } from './types'

/**
 * Handed to the change functions as an argument, so the daily lists come out the same whenever the
 * tests run.
 */
const TODAY = '2027-01-01'
/**
 * Question 5, the third of nine. `right` is passed in and not judged here, since `applyAnswer`
 * takes it as given; `more` is spread last and can replace any field.
 */
const given = (right: boolean, more: Partial<GivenAnswer> = {}): GivenAnswer => ({
  questionId: 5,
  letter: right ? 'A' : 'B',
  right,
  position: 3,
  total: 9,
  ...more,
})
const writesOf = (screen: keyof typeof runs, pageType: string) => runs[screen][pageType]?.writes as Writes
/**
 * A function, because `applyAnswer` alters its record and a shared one would carry changes from
 * case to case. Question 5 was wrong today and has five errors counted; question 6 was wrong the
 * day before.
 */
const wrongBefore = (): OfflineExamData => ({
  answers: { 5: 'B', 6: 'C' },
  errorAnswers: { 5: 'B', 6: 'C' },
  errorAnswer: { 5: 'B' },
  errorCounts: { 5: 5 },
  dailyErrors: { [TODAY]: { 5: 'B' }, '2026-12-31': { 6: 'C' } },
})

test.each([
  [
    'ordered practice, right: forgiven everywhere',
    writesOf('exercise-answer', 'notDone'),
    true,
    {
      answers: { 5: 'A', 6: 'C' },
      errorAnswers: { 6: 'C' },
      errorAnswer: {},
      errorCounts: { 5: 5 },
      dailyErrors: { [TODAY]: {} },
      correctQuestionIds: ['5'],
      correctCount: 1,
      progress: { currIndex: 3 },
    },
  ],
  [
    'chapter practice, right: the ordered practice keeps its own wrong answer',
    writesOf('exercise-answer', 'zhangjie'),
    true,
    { errorAnswers: { 6: 'C' }, errorAnswer: { 5: 'B' } },
  ],
  [
    'ordered practice, wrong for the sixth time',
    writesOf('exercise-answer', 'notDone'),
    false,
    { errorAnswer: { 5: 'B' }, errorCounts: { 5: 5 }, dailyErrors: { [TODAY]: { 5: 'B' } } },
  ],
  [
    'a filtered list, right: forgives nothing, remembers the answer',
    writesOf('exercise-answers', 'newque'),
    true,
    {
      answers: { 5: 'A', 6: 'C' },
      errorAnswers: { 5: 'B', 6: 'C' },
      simplifyanswers: { 5: 'A' },
      newqueAnswers: { 5: 'A' },
      progress: { currIndex: 3, simplifycurrIndex: 3, totalNum: 9 },
    },
  ],
  [
    'the sprint set, wrong: only its own record',
    writesOf('exercise-answers', '500weizuo'),
    false,
    { answers: { 5: 'B', 6: 'C' }, simplifyanswers: { 5: 'B' }, simplifyerrorAnswers: { 5: 'B' } },
  ],
] satisfies [string, Writes, boolean, OfflineExamData][])('%s', (_, writes, right, changed) => {
  // `toMatchObject` compares only the fields a row names, so each row lists just what its case is
  // about. In the sixth-error row the count goes in as 5 and stays 5, held by
  // `MOST_ERRORS_COUNTED`.
  expect(applyAnswer(wrongBefore(), given(right), writes, TODAY)).toMatchObject(changed)
})

test.each<[string, string, boolean, OfflineExamData['myErrorAnswers']]>([
  ['put right elsewhere', 'exercise-answer zhangjie', true, {}],
  ['wrong again elsewhere', 'exercise-answers highque', false, {}],
  ['put right in a list that forgives nothing', 'exercise-answers highque', true, { 5: 'A' }],
  ['answered in the list itself', 'exercise-answers myError', false, { 5: 'B' }],
])('a wrong question that was answered in their list, then %s', (_, list, right, left) => {
  const [screen = '', pageType = ''] = list.split(' ')
  const writes = writesOf(screen as keyof typeof runs, pageType)
  const record = applyAnswer({ ...wrongBefore(), myErrorAnswers: { 5: 'A' } }, given(right), writes, TODAY)
  // The whole map is compared here, so `{}` means that the entry for question 5 is really gone.
  expect(record.myErrorAnswers).toEqual(left)
})

test("a composite question's parts stay together", () => {
  const writes = writesOf('exercise-answer', 'notDone')
  let record = applyAnswer({}, given(false, { questionId: 70, subId: 1 }), writes, TODAY)
  // The second part is spread over the first: `{ 1: 'B' }` becomes `{ 1: 'B', 2: 'A' }`. Being
  // right, it is also dropped from the wrong answers, but only under its own id, so part 1 stays
  // wrong.
  record = applyAnswer(record, given(true, { questionId: 70, subId: 2 }), writes, TODAY)
  expect(record.answers).toEqual({ 70: { 1: 'B', 2: 'A' } })
  expect(record.errorAnswers).toEqual({ 70: { 1: 'B' } })
  expect(record.correctQuestionIds).toEqual(['2'])
})

test('a question taken off the wrong ones leaves every list that would bring it back, but stays done', () => {
  const record = { ...wrongBefore(), simplifyerrorAnswers: { 5: 'B' } }
  expect(forgetErrors(record, 5, TODAY)).toMatchObject({
    answers: { 5: 'B' },
    errorAnswers: { 6: 'C' },
    simplifyerrorAnswers: {},
    errorCounts: {},
    dailyErrors: { [TODAY]: {} },
  })
})

test("what a killed app has left is entered as it was done, earlier versions' answers too", () => {
  const writes = writesOf('exercise-answer', 'notDone')
  const log: Entry[] = [
    ['applyAnswer', given(false), writes, TODAY],
    ['markToday', 'collectedQuestionIds', 5, true, TODAY],
    ['markToday', 'collectedQuestionIds', 6, true, TODAY],
    ['markToday', 'collectedQuestionIds', 5, false, TODAY],
    ['putStars', 5, 4],
    ['forgetAnswers', 'collectAnswers', ['5']],
    ['forgetErrors', 6, TODAY],
  ]
  // The round trip through JSON gives the entries the form they have when read back from storage.
  // The first one has no name: it starts with an object instead of a string, by which `enter`
  // knows it as an answer.
  const stored = JSON.parse(JSON.stringify([[given(true, { questionId: 7 }), writes, TODAY], ...log]))
  // Order matters: question 5 is collected and then taken off again, which leaves `[6]` for the
  // day. Question 6 leaves the wrong answers but keeps its entry in `answers`.
  expect(stored.reduce(enter, { ...wrongBefore(), collectAnswers: { 5: 'A', 6: 'A' } })).toMatchObject({
    answers: { 5: 'B', 6: 'C', 7: 'A' },
    errorAnswers: { 5: 'B' },
    dailyCollectQuestions: { [TODAY]: [6] },
    questionStarMark: { 5: 4 },
    collectAnswers: { 6: 'A' },
    correctQuestionIds: ['7'],
  })
})

test.each<[string, keyof typeof runs, string, string | undefined, OfflineExamData]>([
  [
    'a chapter: the rest of the bank and the wrong answers stay',
    'exercise-answer',
    'zhangjie',
    undefined,
    { answers: { 6: 'C' }, errorAnswers: { 5: 'B' }, correctQuestionIds: ['6'], correctCount: 1 },
  ],
  [
    'random practice: hidden questions, which the list leaves out, are forgotten too',
    'exercise-answer',
    'random',
    undefined,
    { answers: { 5: 'B', 6: 'C' }, randomAnswer: {} },
  ],
  ['wrong questions by count', 'exercise-answers', 'myError', 'count_1', { myErrorAnswers: { 6: 'C' } }],
])('started over, %s', (_, screen, pageType, type, left) => {
  const own = { randomAnswer: { 5: 'B', 6: 'C' }, myErrorAnswers: { 5: 'B', 6: 'C' } }
  // '1-5' is part 1 of composite question 5 in the older form. Starting over question 5 removes
  // both '5' and '1-5', so one id is left and the count falls from 3 to 1.
  const record = { ...wrongBefore(), ...own, correctQuestionIds: ['5', '1-5', '6'], correctCount: 3 }
  const run = runs[screen][pageType]
  // Only question 5 is handed over as listed. A list with its own answers is emptied whole,
  // question 6 included, whereas the selection `count_1` loses just question 5.
  expect(run && startOver(record, run, type, ['5'])).toMatchObject(left)
})

test.each([
  ['A', RIGHT],
  ['B', WRONG],
  [undefined, OPEN],
])('a question answered %s has status %s', (answer, status) => {
  expect(statusOf({ id: 1, type: 1, title: '', rightkey: 'A' }, answer)).toBe(status)
})

// While the run goes on, only the parts answered so far are compared, so `{ 1: 'A' }` is right;
// once it is over, the unanswered part 2 counts as wrong. With no part answered the question stays
// open either way.
test.each([
  [{}, OPEN, OPEN],
  [{ 1: 'A' }, RIGHT, WRONG],
  [{ 1: 'A', 2: 'A' }, WRONG, WRONG],
  [{ 1: 'A', 2: 'B' }, RIGHT, RIGHT],
])('a composite question answered %o has status %s, and %s once the exam is over', (answer, status, inTheEnd) => {
  const pairs = [
    { id: 1, rightkey: 'A' },
    { id: 2, rightkey: 'B' },
  ]
  // The right letters may come as a list, as JSON text, or in `children` when `rightkey` is empty;
  // all three must give the same status.
  const forms: Partial<QuestionRecord>[] = [
    { rightkey: pairs },
    { rightkey: JSON.stringify(pairs) },
    { rightkey: '', children: JSON.stringify(pairs) },
  ]
  for (const form of forms) {
    const question = { id: 70, type: 7, title: '', ...form }
    expect([statusOf(question, answer), statusOf(question, answer, true)]).toEqual([status, inTheEnd])
  }
})

test('a composite question whose only part comes without a list', () => {
  const question = { id: 70, type: 7, title: '', children: JSON.stringify({ id: 1, rightkey: 'A' }) }
  expect([statusOf(question, { 1: 'A' }), statusOf(question, { 1: 'B' })]).toEqual([RIGHT, WRONG])
})

test.each<[string, keyof typeof runs, string, keyof OfflineExamData]>([
  ['a chapter', 'exercise-answer', 'zhangjie', 'answers'],
  ['random practice', 'exercise-answer', 'random', 'randomAnswer'],
  ['the collected questions', 'exercise-answers', 'myCollect', 'collectAnswers'],
])('started over on two phones and answered on one, as before: %s', (_, screen, pageType, map) => {
  const run = runs[screen][pageType] as Run
  const answer = (record: OfflineExamData) => applyAnswer(record, given(true), run.writes, TODAY)
  const agreed = answer({})
  // Cloned because `startOver` alters its record; otherwise both phones and the agreed state would
  // be one object.
  const [here, there] = [0, 1].map(() => startOver(structuredClone(agreed), run, undefined, ['5']))
  // The new answer equals the agreed one, so the map alone can't show that it was given again. The
  // counter in `record.given` does: starting over leaves it alone, and it goes from 1 to 2 on the
  // phone that answered.
  const merged = mergeRecord('offlineExamData', here, answer(there as OfflineExamData), agreed)
  expect(merged).toHaveProperty(map, { 5: 'A' })
})

test('the same question wrong again on one phone, after both have taken it off the wrong ones', () => {
  const wrong = (record: OfflineExamData) =>
    applyAnswer(record, given(false), writesOf('exercise-answer', 'notDone'), TODAY)
  const agreed = wrong({})
  const [here, there] = [0, 1].map(() => forgetErrors(structuredClone(agreed), 5, TODAY))
  const merged = mergeRecord('offlineExamData', here, wrong(there as OfflineExamData), agreed)
  // The error count was deleted on both phones and begins anew, so it is 1 and not 2.
  expect(merged).toMatchObject({ errorAnswers: { 5: 'B' }, errorCounts: { 5: 1 } })
})
