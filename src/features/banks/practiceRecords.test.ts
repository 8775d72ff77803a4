import { beforeAll, expect, test } from 'vitest'
import type { LocalNote } from '@/common/notes'
import { getStorage, openStorage, removeStorage, setStorage } from '@/platform/storage'
import { recordsOf, storeRestored, upload } from './practiceRecords'

const note = (related_id: string, note_time: string, text = note_time): LocalNote => ({
  id: `note_${related_id}_${note_time}`,
  note: text,
  note_time,
  related_id,
})

beforeAll(() => openStorage('practice-records'))

test("what another phone saved is joined once; after this phone's own upload, what is removed here stays so", async () => {
  setStorage('12-hiddenQuestionIds', '[1]')
  setStorage('noteQuestionIds', [note('1', '2027-01-01 08:00:00')])
  const saved = {
    offlineExamData: { answers: { 5: 'A' } },
    hiddenQuestionIds: [9],
    noteQuestionIds: [note('2', '2027-01-01 08:00:00')],
  }
  storeRestored('12', saved)
  const joined = recordsOf('12')
  expect(joined).toMatchObject({
    offlineExamData: { answers: { 5: 'A' } },
    hiddenQuestionIds: [1, 9],
    noteQuestionIds: [{ related_id: '1' }, { related_id: '2' }],
    noteStatistics: { total_count: 2 },
  })
  expect(getStorage('12-examHistory')).toBe('')

  // the answer is lost on the way: the back end may have the records
  await expect(upload({ 12: joined }, () => Promise.reject(new Error()))).rejects.toThrow()
  setStorage('12-hiddenQuestionIds', [])
  const { collectedQuestionIds: _empty, ...inAnotherOrder } = joined
  for (const own of [saved, inAnotherOrder]) storeRestored('12', own)
  expect(recordsOf('12').hiddenQuestionIds).toEqual([])

  storeRestored('12', { ...joined, hiddenQuestionIds: [7] })
  expect(recordsOf('12').hiddenQuestionIds).toEqual([7])
})

test('answers that wait in the log are not entered again after a restore', () => {
  setStorage('14-offlineExamData', { errorCounts: { 5: 1 } })
  setStorage('14-givenAnswers', [1])
  storeRestored('14', { offlineExamData: { errorCounts: { 6: 1 } } })
  expect(getStorage('14-offlineExamData')).toEqual({ errorCounts: { 5: 1, 6: 1 } })
  expect(getStorage('14-givenAnswers')).toBe('')
})

test('a damaged record is uploaded as an empty one', () => {
  setStorage('13-collectedQuestionIds', { 0: 5 })
  setStorage('13-offlineExamData', [1])
  expect(recordsOf('13')).toMatchObject({ collectedQuestionIds: [], offlineExamData: {} })
})

/** Two phones of one user: two banks here, kept under one name there. */
let cloud = {}
const read = (phone: string) => () => storeRestored(phone, structuredClone(cloud))
const send = (phone: string) => () =>
  upload({ [phone]: recordsOf(phone) }, async (banks) => {
    cloud = banks[phone] ?? {}
    return { code: 0 }
  })
const sync = (phone: string) => [read(phone), send(phone)]
const collect =
  (phone: string, ...ids: number[]) =>
  () =>
    setStorage(`${phone}-collectedQuestionIds`, ids)
const [a, b] = ['21', '22'] as const
const agree = [collect(a, 1, 2), ...sync(a), ...sync(b)]

test.each<[string, (() => unknown)[], number[]]>([
  ['one takes off, the other puts on', [...agree, collect(a, 2), collect(b, 1, 2, 3), ...sync(a), ...sync(b)], [2, 3]],
  ['its upload goes over a newer one', [...agree, read(b), collect(a, 2, 3), ...sync(a), send(b), ...sync(a)], [2, 3]],
  ['killed before it could send', [...agree, collect(a, 2), ...sync(a), read(b), collect(b), ...sync(b)], []],
  ['nothing agreed on is left', [...agree, collect(a, 2), () => setStorage(`${a}-syncedRecords`, ['1.2'])], [1, 2]],
])('two phones: %s', async (_, steps, left) => {
  cloud = {}
  for (const phone of [a, b])
    for (const name of ['syncedRecords', 'collectedQuestionIds']) removeStorage(`${phone}-${name}`)
  for (const step of [...steps, ...sync(a), ...sync(b), ...sync(a)]) await step()
  expect([a, b].map((phone) => recordsOf(phone).collectedQuestionIds.sort())).toEqual([left, left])
})

test('the same question wrong on both phones, which upload at the same time: both answers count', async () => {
  cloud = {}
  for (const phone of [a, b]) {
    for (const name of ['syncedRecords', 'collectedQuestionIds']) removeStorage(`${phone}-${name}`)
    read(phone)()
    setStorage(`${phone}-offlineExamData`, { errorCounts: { 5: 1 } })
  }
  for (const step of [read(a), read(b), send(a), send(b), ...sync(a), ...sync(b)]) await step()
  expect([a, b].map((phone) => recordsOf(phone).offlineExamData.errorCounts)).toEqual([{ 5: 2 }, { 5: 2 }])
})

test('an upload on a slow line is not overtaken by the next one, whose place it would take', async () => {
  const arrived: string[] = []
  const arrivesAfter = (time: number, name: string) => async () => {
    await new Promise((resolve) => setTimeout(resolve, time))
    arrived.push(name)
    return { code: 0 }
  }
  await Promise.all([upload({}, arrivesAfter(20, 'first')), upload({}, arrivesAfter(0, 'second'))])
  expect(arrived).toEqual(['first', 'second'])
})
