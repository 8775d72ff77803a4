import { expect, test } from 'vitest'
import { countQuestions, type HubRecords, hubTabs } from './hubTabs'

const today = '2027-01-02'
const records: HubRecords = {
  record: {
    errorAnswers: { 1: 'A', 2: { 1: 'B', 2: 'C' } },
    simplifyerrorAnswers: { 1: 'B', 3: 'A', 99: 'A' },
    dailyErrors: { '2027-01-01': { 1: 'A' }, [today]: { 2: { 1: 'B' } } },
    // as other versions stored them, too
    errorCounts: { 1: 7, 2: 5, 3: 1, 4: 1, 5: '2' as unknown as number, 99: 1 },
    dailyCollectQuestions: { '2027-01-01': [1], [today]: [2, '2', 5] },
    questionStarMark: { 1: 4, 2: 3, 5: 5 },
  },
  collected: [1, ' 2', 4, '5'],
  hidden: ['3', 99],
  today,
}

test('each count is the number of questions that its list holds, those taken back by the bank left out', () => {
  const known = new Set(['1', '2', '3', '4', '5'])
  expect(hubTabs.map((tab) => countQuestions(tab, records, known))).toEqual([
    { total: 3, today: 1, count_5: 2, count_4: 0, count_3: 0, count_2: 0, count_1: 2 },
    { total: 4, today: 2, collect_mark_none: 2, collect_mark_4: 1, collect_mark_5: 1 },
    { total: 1, today: 0 },
  ])
})
