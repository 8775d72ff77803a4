import { beforeAll, expect, test } from 'vitest'
import type { LocalNote } from '@/common/notes'
import { getStorage, openStorage, setStorage } from '@/platform/storage'
import { recordsOf, storeRestored } from './practiceRecords'

const note = (related_id: string, note_time: string, text = note_time): LocalNote => ({
  id: `note_${related_id}_${note_time}`,
  note: text,
  note_time,
  related_id,
})

beforeAll(() => openStorage('practice-records'))

test('a restore writes only what the phone lacks, and counts the notes again', () => {
  setStorage('12-hiddenQuestionIds', [])
  setStorage('noteQuestionIds', [note('1', '2027-01-01 08:00:00')])
  storeRestored('12', {
    offlineExamData: { answers: { 5: 'A' } },
    hiddenQuestionIds: [9],
    noteQuestionIds: [note('2', '2027-01-01 08:00:00')],
  })
  expect(recordsOf('12')).toMatchObject({
    offlineExamData: { answers: { 5: 'A' } },
    hiddenQuestionIds: [],
    collectedQuestionIds: [],
    noteQuestionIds: [{ related_id: '1' }, { related_id: '2' }],
    noteStatistics: { total_count: 2 },
  })
  expect(getStorage('12-examHistory')).toBe('')
})

test('a damaged record is uploaded as an empty one', () => {
  setStorage('13-collectedQuestionIds', { 0: 5 })
  setStorage('13-offlineExamData', [1])
  expect(recordsOf('13')).toMatchObject({ collectedQuestionIds: [], offlineExamData: {} })
})
