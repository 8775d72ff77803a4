/*
 * Compares the queries of the two kinds of exam, mock and room, built from the same bank and
 * paper.
 */
import { expect, test } from 'vitest'
import type { SelectedBank } from '@/features/banks'
import { mockQuery, roomQuery } from './sprintExam'

const bank = { contentsId: '13', otherId: 12, title: '船长-船舶管理（2024版）-A' } as SelectedBank
const paper = { title: '', sub_title: '', content_id: 12, questions: [1, 2, 3] }

test('an exam over a paper of the other half is filed under the bank itself', () => {
  const standard = {
    contents: 12,
    name: '',
    qnum: 100,
    duration: 90,
    customs_score: 70,
    total_score: 100,
    apply_object: '船长',
  }
  // `num` is the paper's three questions, not the standard's 100; the 90 minutes become 90 × 60 =
  // 5400 seconds.
  const shared = { num: 3, duration: 5400, paperId: 12, customs_score: 70, total_score: 100 }
  expect(mockQuery({ bank, paper, standard })).toMatchObject({ ...shared, id: '13', content: 12, name: bank.title })
  // The ids sit differently here: `id` is the paper's 12 and the bank's "13" moves to `storageId`,
  // while the mock query has "13" as `id`.
  expect(roomQuery({ bank, paper, standard })).toMatchObject({
    ...shared,
    id: 12,
    storageId: '13',
    name: '船舶管理（2024版）',
  })
})

test('a paper without a standard has an hour, and 80 of 100 points to pass', () => {
  const usual = { duration: 3600, customs_score: 80, total_score: 100, paperId: 12 }
  expect(mockQuery({ bank, paper, name: '题库' })).toMatchObject({ ...usual, name: '题库' })
  expect(roomQuery({ bank, paper })).toMatchObject(usual)
})
