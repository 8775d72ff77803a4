/*
 * Checks the rules for composing papers on made-up banks and rows, without storage or network.
 * Rows pass through them as they do in use: `typeRows` or `emptyRow` makes one, `withChapter`
 * narrows it to a chapter or section, and `drawOf`, `ruleOf` and `paperOf` turn it into what is
 * sent. The typed scores and the class lists are checked on their own.
 */
import { expect, test } from 'vitest'
import {
  cleanScore,
  drawOf,
  emptyRow,
  idsOf,
  kindOf,
  paperOf,
  ruleOf,
  scopeOf,
  type totalsOf,
  typeRows,
  withChapter,
} from './paper'
import type { TeacherBank } from './types'

/**
 * The three ids differ (41, 7 and 12), so a key built from the wrong one shows. Without a subject
 * `content_id` stays null.
 */
const bank = (subject_type: number, subject_id: number | null = null): TeacherBank => ({
  id: 41,
  name: '课堂题库',
  sub_name: '',
  subject_type,
  subject_id,
  content_id: subject_id && 12,
})
const own = bank(0)
const theme = bank(0, 7)
const chosen = bank(1, 7)
const all = { single_count: 30, judge_count: 20, relation_count: 5 }

test.each([
  [own, '自建', ['1', '2', '7'], { subjectId: 41 }],
  [theme, '主题', ['!7', '7'], { contentsId: 12 }],
  [chosen, '精选', ['!7', '7'], { simplifyId: 7 }],
  [bank(2, 7), '冲刺', [], undefined],
] as const)('%o is %s: its types, and how a draw names it', (given, name, types, key) => {
  expect(kindOf(given)?.name).toBe(name)
  const rows = typeRows(given, all)
  expect(rows.map(({ type }) => type)).toEqual(types)
  const [first] = rows
  // A bank of kind 冲刺 offers no types and so has no first row to draw from.
  if (first) expect(drawOf(given, { ...first, selectNum: '3' })).toEqual({ count: '3', type: types[0], ...key })
})

test('each student draws a section from where the teacher sees it', () => {
  const chapter = { id: 210_100, name: '总则', qnum: 40 }
  const section = { id: 210_102, name: '定义', qnum: 12 }
  const before = { ...emptyRow('1'), selectNum: '20', drawn: [1, 2] }
  const row = withChapter(before, chapter, section)
  // 20 were wanted, but the section has 12, so the count drops to 12; the ids drawn before belong
  // to another place and go.
  expect(row).toMatchObject({ name: '定义', qnum: 12, selectNum: '12', drawn: [] })
  expect(drawOf(own, row)).toEqual({ count: '12', type: '!7', chapterId: 210_100, nodeId: 210_102 })
  // For a theme bank `contentsId` is the chapter in a draw, whereas in the rule below it is the
  // bank's own 12.
  expect(drawOf(theme, row)).toEqual({ count: '12', type: '!7', contentsId: 210_100, nodeId: 210_102 })
  const rule = { chapterId: 210_100, nodeId: 210_102, count: '12', score: '0.625' }
  expect(ruleOf(own, row)).toEqual({ ...rule, subjectId: 41 })
  expect(ruleOf(theme, withChapter(before, chapter))).toMatchObject({ nodeId: null, contentsId: 12 })
})

test('a paper sends what its rows hold, and nothing of those without a count', () => {
  const form = {
    title: 't',
    scope: ',1,',
    sub_title: '',
    start_time: '',
    end_time: '',
    customs_score: '60',
    duration: '90',
  }
  const [first, second] = typeRows(own, all)
  const rows = [
    { ...first, selectNum: '2', drawn: [5, 6] },
    { ...second, selectNum: '', drawn: [7] },
  ] as Parameters<typeof totalsOf>[0]
  const choices = { paper_type: 0, is_option_random: false }
  // Two questions at 0.625 make 1.25. The second row has an empty count, which is 0 as a number,
  // so its drawn question 7 is left out.
  expect(paperOf(own, form, { ...choices, is_question_random: false }, rows)).toMatchObject({
    qnum: 2,
    total_score: 1.25,
    rule: [],
    questions: [5, 6].map((question_id) => ({ question_id, score: '0.625' })),
  })
  // The same rows now send a rule instead of the ids 5 and 6.
  expect(paperOf(own, form, { ...choices, is_question_random: true }, rows)).toMatchObject({
    questions: [],
    rule: [{ questionType: '1', count: '2', score: '0.625', subjectId: 41 }],
  })
})

// '1..5' splits into '1', '' and '5', and the parts behind the first point are joined again.
// Surplus places are cut off, not rounded.
test.each([
  ['1..5', '1.5'],
  ['2.12345', '2.123'],
  ['1.2.3', '1.23'],
  ['4分', '4'],
])('a score typed as %s becomes %s', (typed, score) => {
  expect(cleanScore(typed)).toBe(score)
})

test('the classes of a paper stand between commas', () => {
  // No classes give an empty text rather than two bare commas.
  expect([scopeOf([12, 15]), scopeOf([])]).toEqual([',12,15,', ''])
  expect([idsOf(',12,15,'), idsOf(null)]).toEqual([[12, 15], []])
})
