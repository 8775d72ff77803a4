/*
 * Checks how `mergeRecord` joins two copies of one practice record, this phone's and another's.
 * The first table gives it the two copies alone, as `claimRecords` does when a user signs in. The
 * second adds the state on which both last agreed, and with it a missing entry can be told apart:
 * taken off on one side, or never there. The record's name, without the bank's id, goes first
 * because lists, exams and answers are joined by different rules.
 */
import { expect, test } from 'vitest'
import { mergeRecord } from './practiceRecord'

// Each row has a title, the record's name, this phone's copy, the other's and the result. Without
// a common state nothing tells which copy is newer, so entries are united and this phone's wins
// where both have one: answers 1 and 2 here with 2 and 3 there give 1, 2 and 3, with this phone's
// letter for 2. Error counts take the larger, 2 and 3 giving 3, since adding could count the same
// mistakes twice. The ids 1 and '1' are one, kept as this phone writes it.
test.each<[string, string, unknown, unknown, unknown]>([
  [
    "both phones' answers stay, this one's where both have one",
    'offlineExamData',
    { answers: { 1: 'A', 2: 'B' }, progress: { currIndex: 2 } },
    { answers: { 2: 'C', 3: 'D' }, randomAnswer: { 3: 'D' }, progress: { currIndex: 9 } },
    { answers: { 1: 'A', 2: 'B', 3: 'D' }, randomAnswer: { 3: 'D' }, progress: { currIndex: 2 } },
  ],
  [
    'the parts of a composite question are joined',
    'offlineExamData',
    { answers: { 70: { 1: 'A' } }, errorAnswers: { 70: {} } },
    { answers: { 70: { 1: 'B', 2: 'C' } }, errorAnswers: { 70: { 1: 'B', 2: 'C' } } },
    { answers: { 70: { 1: 'A', 2: 'C' } }, errorAnswers: { 70: { 2: 'C' } } },
  ],
  [
    'what was put right here does not come back as wrong',
    'offlineExamData',
    { answers: { 1: 'A' }, errorAnswers: {}, dailyErrors: { '2027-01-01': {} } },
    {
      answers: { 1: 'B', 2: 'B' },
      errorAnswers: { 1: 'B', 2: 'B' },
      dailyErrors: { '2027-01-01': { 1: 'B', 2: 'B' } },
    },
    { answers: { 1: 'A', 2: 'B' }, errorAnswers: { 2: 'B' }, dailyErrors: { '2027-01-01': { 2: 'B' } } },
  ],
  [
    'counts, marks and days',
    'offlineExamData',
    {
      errorCounts: { 1: 2 },
      questionStarMark: { 1: 5 },
      dailyCollectQuestions: { '2027-01-01': [1] },
      correctQuestionIds: ['1'],
      correctCount: 1,
    },
    {
      errorCounts: { 1: 3, 2: 1 },
      questionStarMark: { 1: 4, 2: 1 },
      dailyCollectQuestions: { '2027-01-01': ['1', 2] },
      correctQuestionIds: ['1', '2'],
      correctCount: 2,
    },
    {
      errorCounts: { 1: 3, 2: 1 },
      questionStarMark: { 1: 5, 2: 1 },
      dailyCollectQuestions: { '2027-01-01': [1, 2] },
      correctQuestionIds: ['1', '2'],
      correctCount: 2,
    },
  ],
  ['ids as numbers and texts', 'hiddenQuestionIds', [1, '2'], ['1', 3], [1, '2', 3]],
  [
    'exams, the newest first',
    'examHistory',
    [{ id: 5 }, { id: 1 }],
    [{ id: 3 }, { id: 1 }],
    [{ id: 5 }, { id: 3 }, { id: 1 }],
  ],
  [
    'an exam under way is not mixed with another',
    'testOfflineExam',
    { userAnswers: { 1: 'A' } },
    { userAnswers: { 2: 'A' } },
    { userAnswers: { 1: 'A' } },
  ],
  ['nothing here yet', 'collectedQuestionIds', null, [1], [1]],
])('%s', (_, name, own, other, merged) => {
  // `toEqual` tells 1 from '1', so the rows also fix in which form an id is kept.
  expect(mergeRecord(name, own, other)).toEqual(merged)
})

/**
 * Question 5 as a mistake, in the fields that have to change together when it is taken off.
 */
const errors = { errorAnswers: { 5: 'B' }, errorCounts: { 5: 1 }, myErrorAnswers: { 5: 'A' } }
/**
 * The common state for the rows about question 5. They spread it and replace only what one phone
 * has changed since.
 */
const given = { answers: { 5: 'B' }, ...errors }

/**
 * Two questions answered right, one of them in the short set, too. `correctCount` has to match the
 * number of ids, in every expected result as well.
 */
const practised = {
  answers: { 5: 'A', 6: 'A' },
  simplifyanswers: { 5: 'A' },
  correctQuestionIds: ['5', '6'],
  correctCount: 2,
  progress: { currIndex: 9 },
}
/** As the other phone has the same, at its own place */
const inAnotherOrder = { ...practised, correctQuestionIds: ['6', '5'], progress: { currIndex: 2 } }
/**
 * Question 5 and the short set are gone, and the count has gone down with the ids. Rows expect an
 * empty `simplifyanswers` beside it, because the merged record keeps that field and empties it.
 */
const begunAnew = { answers: { 6: 'A' }, correctQuestionIds: ['6'], correctCount: 1, progress: { currIndex: 2 } }

// Here the common state comes before the two copies, and the changes of both sides are applied to
// it. From 1, 2, 3 this phone drops 1 and adds 4, the other drops 3 and adds 5: 2, 4 and 5 stay.
// Counts add what each side added: question 1 goes 1 + 1 + 2 = 4, and question 4 would reach 6 but
// stops at 5. Answers gone on one phone go from the result only if the other has practised nothing
// since; another order of ids or another place is no practice.
test.each<[string, string, unknown, unknown, unknown, unknown]>([
  ['put on and taken off by both', 'collectedQuestionIds', [1, 2, 3], [2, 3, 4], ['1', '2', '5'], [2, 4, '5']],
  [
    'answered right there, practised here',
    'offlineExamData',
    given,
    { ...given, answers: { 5: 'B', 6: 'A' } },
    { answers: { 5: 'A' }, errorAnswers: {}, errorCounts: { 5: 1 }, myErrorAnswers: {} },
    { answers: { 5: 'A', 6: 'A' }, errorAnswers: {}, errorCounts: { 5: 1 }, myErrorAnswers: {} },
  ],
  [
    'taken off the wrong ones here, wrong again there with the same letter',
    'offlineExamData',
    given,
    { answers: { 5: 'B' } },
    { ...given, errorCounts: { 5: 2 } },
    { ...given, errorCounts: { 5: 1 }, myErrorAnswers: {} },
  ],
  [
    'wrong again on both, some taken off before: each answer counts once, five at the most',
    'offlineExamData',
    { errorCounts: { 1: 1, 2: 2, 3: 3, 4: 4 } },
    { errorCounts: { 1: 2, 2: 1, 3: 1, 4: 5, 5: 1 } },
    { errorCounts: { 1: 3, 2: 3, 3: 1, 4: 5, 5: 1 } },
    { errorCounts: { 1: 4, 2: 2, 3: 2, 4: 5, 5: 2 } },
  ],
  [
    'one part put right there, another one wrong here; and a question wrong here with its old letter',
    'offlineExamData',
    { answers: { 5: 'B', 70: { 1: 'B' } }, errorAnswers: { 70: { 1: 'B' } }, errorCounts: { 70: 1 } },
    {
      answers: { 5: 'B', 70: { 1: 'B', 2: 'C' } },
      errorAnswers: { 70: { 1: 'B', 2: 'C' } },
      errorAnswer: { 5: 'B' },
      errorCounts: { 70: 2 },
    },
    { answers: { 5: 'B', 70: { 1: 'A' } }, errorAnswers: { 70: {} }, errorCounts: { 70: 1 } },
    {
      answers: { 5: 'B', 70: { 1: 'A', 2: 'C' } },
      errorAnswers: { 70: { 2: 'C' } },
      errorAnswer: { 5: 'B' },
      errorCounts: { 70: 2 },
    },
  ],
  [
    'begun anew there, only marked here',
    'offlineExamData',
    { answers: { 5: 'B' } },
    { answers: { 5: 'B' }, questionStarMark: { 5: 4 } },
    { answers: {} },
    { answers: {}, questionStarMark: { 5: 4 } },
  ],
  [
    'a chapter and the short set begun anew there, nothing practised here',
    'offlineExamData',
    practised,
    inAnotherOrder,
    begunAnew,
    { ...begunAnew, simplifyanswers: {} },
  ],
  [
    'begun anew here, nothing practised there',
    'offlineExamData',
    practised,
    begunAnew,
    inAnotherOrder,
    { ...begunAnew, simplifyanswers: {} },
  ],
  [
    'a chapter begun anew here, the short set there, where a mistake was taken off, too',
    'offlineExamData',
    { ...practised, errorAnswers: { 6: 'A' } },
    { ...begunAnew, simplifyanswers: { 5: 'A' }, errorAnswers: { 6: 'A' } },
    { ...inAnotherOrder, simplifyanswers: {}, errorAnswers: {} },
    { ...begunAnew, simplifyanswers: {}, errorAnswers: {} },
  ],
  ['the count of the short set begun anew there', 'simplifyNum', { done: 2 }, { done: 2 }, { done: 0 }, { done: 0 }],
  [
    'begun anew there, practised here: no answer goes, nor what tells that it was wrong',
    'offlineExamData',
    { answers: { 5: 'B', 6: 'A' }, errorAnswer: { 5: 'B' } },
    { answers: { 5: 'B', 6: 'A', 7: 'A' }, errorAnswer: { 5: 'B' } },
    { answers: { 8: 'C' } },
    { answers: { 5: 'B', 6: 'A', 7: 'A', 8: 'C' }, errorAnswer: { 5: 'B' } },
  ],
  [
    'a mistake taken off here, begun anew and practised there',
    'offlineExamData',
    { answers: { 5: 'B', 6: 'A' }, errorAnswers: { 5: 'B' } },
    { answers: { 5: 'B', 6: 'A' }, errorAnswers: {} },
    { answers: { 7: 'A' }, errorAnswers: { 5: 'B' } },
    { answers: { 7: 'A' }, errorAnswers: {} },
  ],
  [
    'begun anew here, fewer mistakes counted there',
    'offlineExamData',
    { answers: { 5: 'B' }, errorCounts: { 5: 2 } },
    { answers: {}, errorCounts: { 5: 2 } },
    { answers: { 5: 'B' }, errorCounts: { 5: 1 } },
    { answers: {}, errorCounts: { 5: 1 } },
  ],
  [
    'one part of a composite question put right on each phone',
    'offlineExamData',
    { errorAnswers: { 70: { 1: 'A', 2: 'A', 3: 'A' }, 71: { 1: 'A' } } },
    { errorAnswers: { 70: { 2: 'A', 3: 'A' }, 71: { 1: 'A' } } },
    { errorAnswers: { 70: { 1: 'A', 3: 'A' } } },
    { errorAnswers: { 70: { 3: 'A' } } },
  ],
])('since both phones agreed: %s', (_, name, base, own, other, merged) => {
  // The common state stands first in a row but is the last argument; swapping them would turn
  // additions into removals.
  expect(mergeRecord(name, own, other, base)).toEqual(merged)
})
