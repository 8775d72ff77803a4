import { zipSync } from 'fflate'
import { afterAll, afterEach, beforeEach, expect, test, vi } from 'vitest'
import { select } from '@/platform/database'
import { listFiles, removeFile, unpack } from '@/platform/files'
import { getStorage, openStorage, removeStorage, setStorage, storageKeys } from '@/platform/storage'
import { $store, bankGroup } from '@/store'
import { getSavedBanks } from './bankList'
import { deleteBank } from './deleteBank'
import { installBank, installJob } from './installBank'
import type { BankRecord } from './types'

const bank = (contentsId: string, relations: string[] = []) =>
  ({ id: 1, title: '三副-航海学', contentsId, relations, qnum: 1 }) as unknown as BankRecord
const contentOf = (group: string[]) => ({
  results: Object.fromEntries(group.map((id) => [id, [{ id: 1, type: 1, title: '' }]])),
  extra_data: { downloads: ['a.zip'] },
})
const rowsLeft = async () => {
  const rows = await select<{ contentsId: string }>('questionBank', 'SELECT contentsId FROM question_bank ORDER BY 1')
  return rows.map(({ contentsId }) => contentsId)
}

async function download(banks: BankRecord[]) {
  setStorage('downloadedQuestionBanks', banks)
  for (const one of banks) {
    await $store.writeBankRows(bankGroup(one), contentOf(bankGroup(one)))
    setStorage(`${one.contentsId}-offlineExamData`, {})
  }
  await unpack(new Blob([zipSync({ 'a.png': new Uint8Array(1) })]), '_doc/question_images')
}

beforeEach(async () => {
  await openStorage('delete-bank')
  for (const key of storageKeys()) removeStorage(key)
  $store.IS_OPEN_DATABASE()
  $store.OPEN_DATABASE()
  $store.IS_HAVE_TABLE()
  await $store.EXECUTESQL('DELETE FROM question_bank')
  await removeFile('_doc/question_images').catch(() => {}) // another test's pictures
})
afterEach(() => vi.restoreAllMocks())
// the tests of other files use the same database
afterAll(() => $store.EXECUTESQL('DELETE FROM question_bank'))

test.each([
  ['beside one whose id begins alike', [bank('12'), bank('123')], ['123', '123_extra_data']],
  ['of two parts', [bank('31', ['31', '32']), bank('31320')], ['31320', '31320_extra_data']],
  [
    'whose rows the other half needs',
    [bank('31', ['31', '32']), bank('32', ['31', '32'])],
    ['3132A', '3132B', '3132_extra_data'],
  ],
  ['that is the last', [bank('12')], []],
])('a bank %s', async (_, [deleted, ...others], rows) => {
  await download([deleted as BankRecord, ...others])
  setStorage('selectContent', deleted)
  setStorage('noteQuestionIds', [1])
  // of the user with the bank's id
  setStorage('englishAnswers_12_5', [1])
  await deleteBank(deleted as BankRecord)
  expect(await rowsLeft()).toEqual(rows)
  expect(getSavedBanks()).toEqual(others)
  const records = others.map(({ contentsId }) => `${contentsId}-offlineExamData`)
  expect(storageKeys().sort()).toEqual(
    [...records, 'downloadedQuestionBanks', 'englishAnswers_12_5', 'noteQuestionIds'].sort(),
  )
  expect(await listFiles()).toHaveLength(others.length ? 1 : 0)
})

test.each(['waits for its reply', 'writes its rows'])(
  'an update that %s does not bring a deleted bank back',
  async (stage) => {
    await download([bank('12'), bank('13')])
    vi.spyOn(console, 'error').mockImplementation(() => {})
    let deletion: Promise<void> | undefined
    const remove = () => {
      deletion = deleteBank(bank('12'))
    }
    const fetch = vi.spyOn(globalThis, 'fetch').mockReturnValue(new Promise(() => {}))
    if (stage === 'writes its rows') {
      fetch.mockImplementation(async () => new Response(JSON.stringify({ code: 0, data: contentOf(['12']) })))
      const write = $store.writeBankRows
      vi.spyOn($store, 'writeBankRows').mockImplementation((...given) => {
        const written = write(...given)
        remove()
        return written
      })
    }
    const update = installBank({ contentsId: '12', rank: '三副', name: '航海学', relations: [] }, '')
    if (stage === 'waits for its reply') remove()
    await update
    await deletion
    expect(installJob.downloadFlag).toBe('star')
    expect(getSavedBanks()).toEqual([bank('13')])
    expect(await rowsLeft()).toEqual(['13', '13_extra_data'])
    expect(getStorage('12-offlineExamData')).toBe('')
  },
)

test('what can not be deleted stays whole', async () => {
  await download([bank('12')])
  vi.spyOn($store, 'needDel').mockRejectedValue(new Error('disk full'))
  await expect(deleteBank(bank('12'))).rejects.toThrow('disk full')
  expect(getSavedBanks()).toEqual([bank('12')])
  expect(getStorage('12-offlineExamData')).toEqual({})
})
