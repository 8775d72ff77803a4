/*
 * Checks how sprintCounts sorts a set's questions into done, open and hidden.
 */
import { expect, test } from 'vitest'
import type { QuestionRecord } from '@/store'
import { sprintCounts } from './sprintSet'

test('the sprint set: hidden questions are neither done nor open, and still count against the progress', () => {
  const question = (id: number, sprint_count: number, q_type = 0): QuestionRecord => ({
    id,
    type: 1,
    title: '',
    sprint_count,
    q_type,
  })
  const often = Array.from({ length: 7 }, (_, place) => question(place + 1, 2))
  const bank = { results: { 5: [...often, question(8, 0, 1), question(9, 1)] }, extra_data: {} }
  const set = { id: 1, rank: '', subject: '', content_id: 5, high_frequency: 2 }
  const answers = { simplifyanswers: { 1: 'A', 2: 'A', 3: 'A', 9: 'A' } }
  // Question 9 is outside the set, so its answer doesn't count. Of the eight, 3 and 4 are hidden,
  // 1 and 2 done: 2 / 8 is 25.
  expect(sprintCounts(bank, '5', set, answers, ['3', 4])).toEqual({
    done_count: 2,
    un_do_count: 4,
    hide_count: 2,
    all_count: 6,
    total: 8,
    percent: 25,
  })
  // A part without questions gives 0, not a division by zero.
  expect(sprintCounts(bank, '6', set, answers, []).percent).toBe(0)
})
