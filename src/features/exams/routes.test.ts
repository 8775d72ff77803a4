/*
 * Checks the page queries that openSprintPaper builds, with the page stack mocked so that no page
 * opens. `opened` starts the same exam in both places and reads the last query handed to each
 * mock, which the tests match in part.
 */
import { beforeAll, expect, test, vi } from 'vitest'
import type { SelectedBank } from '@/features/banks'
import { openPage, redirectPage } from '@/platform/pageStack'
import { openStorage } from '@/platform/storage'
import { openSprintPaper } from './routes'

vi.mock('@/platform/pageStack', () => ({ openPage: vi.fn(), redirectPage: vi.fn() }))

// openSprintPaper puts the question list into storage before it opens a page.
beforeAll(() => openStorage('routes'))

const bank = { contentsId: '13', otherId: 12, title: '船长-船舶管理（2024版）-A' } as SelectedBank
const paper = { title: '', sub_title: '', content_id: 12, questions: [1, 2, 3] }
const opened = (exam: Partial<Parameters<typeof openSprintPaper>[0]>) => {
  openSprintPaper({ bank, paper, ...exam }, 'mock')
  openSprintPaper({ bank, paper, ...exam }, 'room')
  return { mock: vi.mocked(redirectPage).mock.lastCall?.[1], room: vi.mocked(openPage).mock.lastCall?.[1] }
}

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
  // `num` counts the three listed questions, not the standard's 100; 90 minutes become 5400
  // seconds.
  const shared = { num: 3, duration: 5400, paperId: 12, customs_score: 70, total_score: 100 }
  // The room shows only the title's piece after the first hyphen.
  expect(opened({ standard })).toMatchObject({
    mock: { ...shared, id: '13', content: 12, name: bank.title },
    room: { ...shared, id: 12, storageId: '13', name: '船舶管理（2024版）' },
  })
})

test('a paper without a standard has an hour, and 80 of 100 points to pass', () => {
  const usual = { duration: 3600, customs_score: 80, total_score: 100, paperId: 12 }
  expect(opened({ title: '题库' })).toMatchObject({ mock: { ...usual, name: '题库' }, room: usual })
})
