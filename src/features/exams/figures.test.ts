/*
 * Checks the result page's figures for both sources, the phone's sheet and the back end's query,
 * and the rate worked out from them.
 */
import { expect, test } from 'vitest'
import { queryFigures, rightRate, sheetFigures } from './figures'
import { newSheet } from './sheet'

test('the figures of an exam, from its sheet or from what the back end counted', () => {
  const ids = Array.from({ length: 50 }, (_, id) => id)
  const answers = (count: number) => Object.fromEntries(ids.slice(0, count).map((id) => [id, 'A']))
  const sheet = { ...newSheet(ids), userAnswers: answers(45), errorQuestions: answers(5), consumTime: 7 }
  expect(sheetFigures(sheet)).toEqual({ unanswered: 5, right: 40, time: 7 })
  expect(queryFigures({ num: '20', answer_num: '18', errorNum: '3' })).toEqual({ unanswered: 2, right: 15, time: 0 })
  // Unanswered questions don't count: 40 / 45 gives 88.89. With none answered, the division is
  // skipped.
  expect([rightRate(40, '5'), rightRate(15, '3'), rightRate(0, undefined)]).toEqual(['88.89', '83.33', '0.00'])
})
