/*
 * Taps entries of the home tab as different users with different banks, and checks where each tap
 * ends: on a page, or on the tab with a message. Every case starts on a fresh home tab with no
 * stored bank name, runs `openEntry` with a made-up bank and student number, then reads the top
 * page, the last toast and `jkcontentsName`. That key shows whether the tap got as far as the step
 * that stores the name.
 */
import { beforeAll, beforeEach, expect, test, vi } from 'vitest'
import { setUpPages, switchTab, topPage } from '@/platform/pageStack'
import { getStorage, openStorage, removeStorage, setStorage } from '@/platform/storage'
import { toast } from '@/platform/toast'
import { entryRoute, homeRoute, routes } from '@/routes'
import { bankList, classes, practices, sequentialPractice } from './entries'
import { homeBank } from './homeBank'
import { openEntry } from './openEntry'

vi.mock('@/platform/toast', { spy: true })

const title = '大副-船舶管理（2024版）'
/**
 * What the home tab holds with nothing selected. `bank` below is spread over it, so fields not
 * named there, such as `haveChapter`, come from here.
 */
const none = homeBank(undefined, undefined, {})
const bank = {
  ...none,
  contentsId: '12',
  contentsName: title,
  superTitle: '船舶管理（2024版）',
  totalNum: 45,
  test_paper: { name: '船舶管理', contents: 12, customs_score: 80, total_score: 100 },
}
const entries = [bankList, sequentialPractice, ...practices, ...classes]

beforeAll(() => openStorage('entries'))
// Toasts are cleared and the key removed, or a message or name from the previous case would be
// taken for this one's.
beforeEach(() => {
  setUpPages({ routes, tabs: [homeRoute], entry: entryRoute, home: homeRoute }, () => {})
  switchTab(homeRoute)
  removeStorage('jkcontentsName')
  vi.mocked(toast).mockClear()
})

const signIn = '/pages/login/login'

// Columns are entry, user, bank, expected address or message, and stored name. The rows also pin
// the order of steps: a guest with a bank who taps 顺序练习 ends at the sign-in page with the title
// already stored, so the name is kept before the user is checked.
test.each([
  ['顺序练习', 'guest', bank, signIn, title],
  ['顺序练习', 'user', none, '请选择题库', ''],
  ['顺序练习', 'user', bank, '/pages/exercise/exercise?id=12&total=45&name=船舶管理（2024版）', title],
  ['通关专练', 'guest', none, signIn, ''],
  ['通关专练', 'user', none, '请先选择题库', ''],
  ['真题密卷', 'guest', none, '请选择题库', ''],
  ['真题密卷', 'guest', bank, signIn, title],
  [
    '选择题库',
    'user',
    none,
    '/pages/exercise/topic-selection-library/topic-selection-library?simplifyAnswerNum=0&answerNum=0',
    '',
  ],
  ['章节练习', 'guest', bank, `/pages/exercise/select-question?parentId=12&name=${title}`, ''],
  [
    '章节练习',
    'guest',
    { ...bank, haveChapter: false },
    '/pages/exercise/exercise-answer?id=12&num=45&pageType=zhangjie',
    '',
  ],
  [
    '十分钟小测',
    'guest',
    { ...bank, test_paper: undefined },
    '/pages/exercise/chongci-test/chongci-test?content=12&questionType=3&pageType=normal&real_id=12&num=30&duration=600&total_score=100&name=船舶管理（2024版）',
    '',
  ],
  [
    '十分钟小测',
    'guest',
    bank,
    '/pages/exercise/chongci-test/chongci-test?content=12&questionType=3&pageType=normal&real_id=12&num=30&duration=600&customs_score=80&total_score=100&name=船舶管理',
    '',
  ],
  ['我的作业', 'guest', bank, signIn, ''],
  ['我的作业', 'user', bank, '/pages/home/classroom/classroom', ''],
  ['我的作业', 'unknown', bank, undefined, ''],
  ['我的作业', 'student', bank, `/pages/home/classroom/classroomInfo/classroomInfo?type=wdzy&name=${title}`, ''],
])('%s by a %s', async (text, who, selected, expected, name) => {
  setStorage('user_id', who === 'guest' ? '' : 7)
  const entry = entries.find((entry) => entry.text === text)
  // Three answers: undefined where it can't be found out, a number for a student, and an empty
  // text for a user who is not registered.
  const studentNumber = async () => (who === 'unknown' ? undefined : who === 'student' ? '2024001' : '')
  if (entry) await openEntry(entry, { bank: selected, studentNumber })

  const page = topPage()
  const said = vi.mocked(toast).mock.lastCall?.[0]
  // Still on the tab means that no page was opened, so the message counts; undefined then stands
  // for a tap that ended silently. Addresses are decoded to keep the table readable.
  expect(page?.isTab ? said : page && decodeURIComponent(page.address)).toBe(expected)
  expect(getStorage('jkcontentsName')).toBe(name)
})
