/*
 * Checks how a bank's title is taken apart, and how the stored choice, the loaded content and the
 * answers are merged into one `HomeBank`.
 */
import { expect, test } from 'vitest'
import type { SelectedBank } from '@/features/banks'
import { bankTitle, highFrequency, homeBank } from './homeBank'

// In the second row the name splits at its hyphen: joined, the parts give `superTitle`, while the
// first part alone gives `bookSubject`. A bracket at the end is cut from the subject, one in front
// stays.
test.each([
  ['大副-船舶管理（2024版）', '船舶管理（2024版）', '大副', '船舶管理', '船舶管理'],
  ['三管轮-轮机英语-听力（无限航区）', '轮机英语听力（无限航区）', '三管轮', '轮机英语-听力', '轮机英语'],
  ['值班水手-（内河）水手业务', '（内河）水手业务', '值班水手', '（内河）水手业务', '（内河）水手业务'],
  ['', '', '', '', ''],
])('the parts of "%s"', (title, superTitle, rank, subject, bookSubject) => {
  expect(bankTitle(title)).toEqual({ superTitle, rank, subject, bookSubject })
})

const selected = { title: '大副-船舶管理（2024版）', contentsId: '12', qnum: 45 } as SelectedBank

test('paper standard, chapters and frequent questions are those of the selected bank', () => {
  // Each list also holds a near miss: a paper of bank 13, and a set of the same rank for another
  // subject. The ids are numbers here but text in `selected`, so the match must not depend on the
  // type.
  const loaded = {
    contents: [{ id: 7, parent1: 12 }],
    papers: [{ contents: 13 }, { contents: 12, name: '船舶管理' }],
    simplifys: [
      { rank: '大副', subject: '航海学', high_frequency: '5' },
      { rank: '大副', subject: '船舶管理', high_frequency: '6,7' },
    ],
  }
  const bank = homeBank(selected, loaded, { answers: { 1: 'A', 2: 'B' }, simplifyanswers: { 1: 'A' } })
  expect(bank).toMatchObject({ totalNum: 45, answerNum: 2, simplifyAnswerNum: 1, haveChapter: true })
  expect(bank.test_paper?.name).toBe('船舶管理')
  expect(highFrequency(bank, loaded)).toBe('6,7')

  const bare = { contents: [{ id: 7, parent1: 13 }], papers: [{ contents: 13 }] }
  expect(homeBank(selected, bare, {})).toMatchObject({ haveChapter: false, test_paper: undefined })
  // Content without any `simplifys` gives null instead of throwing.
  expect(highFrequency(bank, bare)).toBeNull()
})

test('before the content is loaded a bank counts as one with chapters; without a bank all is empty', () => {
  expect(homeBank(selected, undefined, {}).haveChapter).toBe(true)
  expect(homeBank(undefined, {}, {})).toMatchObject({ contentsId: undefined, superTitle: '', totalNum: 0 })
})
