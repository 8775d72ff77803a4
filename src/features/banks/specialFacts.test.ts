/*
 * Checks `specialCounts` against one small content with two banks, 21 and 22, and one set of user
 * records. The first two tests share these, so a changed question or mark shifts their expected
 * numbers. The last one passes content of its own with no questions at all.
 */
import { expect, test } from 'vitest'
import { specialCounts } from './specialFacts'

const question = (id: number | string, more: object) => ({ id: id as number, type: 1, title: '', ...more })
const fresh = { q_type: '1' }
const often = { sprint_count: 3 }
const picture = { title_img: 'a.png' }

/**
 * Ids mix numbers and strings, as do the hidden ones, so a match works only because both sides are
 * compared as strings.
 */
const own = [
  question(1, { ...fresh, ...picture }),
  question('2', { ...fresh, is_delete: 1 }),
  question(3, { ...fresh, ...picture }), // hidden
  question(4, { ...often, ...picture, is_delete: 1 }),
  question(5, often),
  question('6', { ...often, title_img: '  ' }), // hidden
  question(7, { sprint_count: 2 }),
]
const other = [question(11, fresh), question(12, often), question(13, {})]
const content = { results: { 21: own, 22: other }, extra_data: { sprints: [{ list: [1, 2] }, {}, { list: [3] }] } }
/**
 * Mark 99 belongs to no question, 0 and 6 lie outside the five difficulties, and 11 counts only
 * with the other half.
 */
const records = { hidden: ['3', 6], marks: { 1: 1, 3: 5, 99: 5, 4: 0, 5: 6, 7: 5, 11: 2 }, done: 1 }

// With 3 as the least number, questions 1 to 6 make the set and 7, asked twice, does not: 1 done
// of 6 gives 17 percent.
test('a bank counts its own questions: hidden ones in the sprint set alone', () => {
  expect(specialCounts({ contentsId: '21', otherId: '' }, content, records, 3)).toEqual({
    done_count: 1,
    total_count: 6,
    percent: 17,
    new_question_count: 2,
    high_frequency_count: 2,
    withdrawn_count: 1,
    pic_count: 1,
    marks: [1, 0, 0, 0, 1],
    mijuancount: 3,
  })
})

test('a two-part bank takes all but its pictures from the other half, and marks from both', () => {
  const counts = specialCounts({ contentsId: '21', otherId: 22 }, content, records, 3)
  expect(counts).toMatchObject({ total_count: 2, new_question_count: 1, high_frequency_count: 1, pic_count: 1 })
  expect(counts.marks).toEqual([1, 1, 0, 0, 1])
})

// With a total of 0 no share can be computed, so `done` alone decides between 0 and 100.
test.each([
  ['nothing done', {}, 0],
  ['done before the set was taken away', { done: 4 }, 100],
])('without a sprint set and papers: %s', (_, more, percent) => {
  const counts = specialCounts(
    { contentsId: '9', otherId: '' },
    { results: {}, extra_data: {} },
    { hidden: [], ...more },
    0,
  )
  expect(counts).toMatchObject({ total_count: 0, percent, mijuancount: 0 })
})
