import { beforeAll, beforeEach, expect, test, vi } from 'vitest'
import { getStorage, openStorage, removeStorage, setStorage } from '@/platform/storage'
import { chooseRank, contentsOf } from './chosenRank'
import { getRankContents, saveRank } from './rankApi'
import type { RankContents } from './ranks'

vi.mock('./rankApi')
vi.mock('@/platform/toast')

const mate = { id: 1, name: '992甲类大副' }
const fitter = { id: 2, name: '值班机工' }
const rowsOf = ({ id }: { id: number }): RankContents => [{ id: id * 10 }]

beforeAll(() => openStorage('ranks'))
beforeEach(() => {
  removeStorage('englishObjs')
  vi.mocked(saveRank).mockResolvedValue({ code: 0 })
  vi.mocked(getRankContents).mockImplementation(async (rank) => ({ rows: rowsOf(rank) }))
})

test('the contents on the phone are those of the chosen rank, whichever reply comes last', async () => {
  let late: (reply: { rows: RankContents }) => void = () => {}
  const reply = new Promise<{ rows: RankContents }>((resolve) => {
    late = resolve
  })
  vi.mocked(getRankContents).mockReturnValueOnce(reply)
  await chooseRank(mate)
  void contentsOf(mate)
  await chooseRank(fitter)
  late({ rows: rowsOf(mate) })
  await reply
  expect(await contentsOf(fitter)).toEqual(rowsOf(fitter))
  expect(getStorage('englishObjs')).toEqual(rowsOf(fitter))
})

test('of two ranks the one chosen last stays, however late the answer to the first one is', async () => {
  let answer: (reply: { code: number }) => void = () => {}
  vi.mocked(saveRank).mockReturnValueOnce(
    new Promise((resolve) => {
      answer = resolve
    }),
  )
  const chosen = [chooseRank(mate), chooseRank(fitter)]
  await new Promise((resolve) => setTimeout(resolve))
  answer({ code: 0 })
  await Promise.all(chosen)
  expect(getStorage('englishObj')).toEqual(fitter)
})

test('a rank that the back end refuses is not chosen', async () => {
  setStorage('englishObj', mate)
  setStorage('englishObjs', rowsOf(mate))
  vi.mocked(saveRank).mockResolvedValue({ code: 99999, msg: '职务不存在' })
  expect(await chooseRank(fitter)).toBe(false)
  expect(getStorage('englishObj')).toEqual(mate)
  expect(getStorage('englishObjs')).toEqual(rowsOf(mate))
})

test('a rank whose answer got lost is chosen all the same: the back end may have taken it', async () => {
  vi.mocked(saveRank).mockRejectedValueOnce(new Error('no reply'))
  expect(await chooseRank(mate)).toBe(true)
  expect(getStorage('englishObj')).toEqual(mate)
})
