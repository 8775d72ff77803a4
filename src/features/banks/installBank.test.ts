import { zipSync } from 'fflate'
import { afterEach, beforeAll, expect, test, vi } from 'vitest'
import { clearSession } from '@/common/session'
import { setToken } from '@/common/token'
import { listFiles, unpack } from '@/platform/files'
import { getStorage, openStorage, setStorage, storageKeys } from '@/platform/storage'
import { toast } from '@/platform/toast'
import { $store } from '@/store'
import { findBank, getSelectedBank, offerLostBanks, selectBank } from './bankList'
import { isOutdated } from './catalogue'
import { deleteBank } from './deleteBank'
import { installBank, installJob } from './installBank'
import type { BankRecord } from './types'
import { clearAllLocalQuestionBanksOnLogout, clearAllStorageData, clearBankTables } from './wipe'

vi.mock('@/platform/toast')
const toasts = () => vi.mocked(toast).mock.calls.map(([text]) => text)

const order = { contentsId: '11', rank: '船长', name: '船舶操纵与避碰（2024版）', relations: [] }
const BANK = 'get_question_bank'
const install = () => installBank(order, '更新失败')
const rows = async () => (await $store.SELECT_SQL_All(order)).results['11']?.length ?? 0

type Reply = (real: Response) => Response | Promise<Response>

/** Lets some of the job's requests, named by a part of their address, be answered otherwise. */
function answer(replies: Record<string, Reply>) {
  const real = globalThis.fetch
  vi.spyOn(globalThis, 'fetch').mockImplementation(async (url, init) => {
    const response = await real(url, init)
    const reply = Object.keys(replies).find((part) => String(url).includes(part))
    return reply ? (replies[reply] as Reply)(response) : response
  })
}
const changed =
  (change: (data: { results: Record<string, unknown>; extra_data: Record<string, unknown> }) => void) =>
  async (real: Response) => {
    const body = await real.json()
    change(body.data)
    return new Response(JSON.stringify(body))
  }

beforeAll(async () => {
  await openStorage('install-bank')
  const signIn = { username: '15200000001', code: '123456' }
  const reply = await fetch('/revarad-api/loginSms', { method: 'POST', body: JSON.stringify(signIn) })
  setStorage('token', (await reply.json()).token)
  $store.IS_OPEN_DATABASE()
  $store.OPEN_DATABASE()
  $store.IS_HAVE_TABLE()
  clearBankTables()
})
afterEach(() => {
  vi.restoreAllMocks()
  vi.clearAllMocks()
})

test('saved records that do not arrive with the bank come with its update', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {})
  const saved = { hiddenQuestionIds: [110005] }
  setStorage('user_id', 1)
  answer({ get_sync_data: () => new Response('', { status: 500 }) })
  await install()
  expect(toasts().at(-1)).toBe('同步数据失败')
  expect(installJob.downloadFlag).toBe('complete')
  expect(isOutdated(undefined, findBank('11'))).toBe(true)

  vi.restoreAllMocks()
  answer({ get_sync_data: () => Response.json({ code: 0, data: saved }) })
  await install()
  expect(getStorage('11-hiddenQuestionIds')).toEqual(saved.hiddenQuestionIds)
  expect(isOutdated(undefined, findBank('11'))).toBe(false)
  await deleteBank(findBank('11') as BankRecord)
})

test("a user's saved records that come with a bank are none of the next one's", async () => {
  const token = getStorage('token')
  clearSession()
  answer({
    // begun by a guest
    [BANK]: (real) => {
      setToken(token)
      setStorage('user_id', 1)
      return real
    },
    get_sync_data: () => Response.json({ code: 0, data: { hiddenQuestionIds: [110005] } }),
    'test-image': (real) => {
      clearSession()
      setToken(token)
      return real
    },
  })
  await install()
  expect([getStorage('11-hiddenQuestionIds'), findBank('11'), toasts()]).toEqual(['', undefined, []])
})

test('a first download stores rows, pictures and record; a repeated one stores nothing twice', async () => {
  await install()
  expect(installJob).toMatchObject({ downloadFlag: 'complete', donePercent: 100 })
  const bank = findBank('11') as BankRecord
  expect(bank.qnum).toBe(await rows())
  const files = await listFiles()
  expect(Object.values(bank.imageMap).every((path) => files.includes(path))).toBe(true)
  await selectBank(bank)

  await install()
  expect(getStorage('downloadedQuestionBanks')).toHaveLength(1)
  expect(await rows()).toBe(bank.qnum)
})

test.each([
  ['a server error', () => new Response('', { status: 500 }), '接口加载失败：'],
  ['a refusal', () => new Response('{"code":500,"message":"题库维护中"}'), '接口加载失败：题库维护中'],
  ['a missing part', changed((data) => Object.assign(data, { results: {} })), '接口加载失败：题库数据不完整'],
  ['an empty list', changed((data) => Object.assign(data, { results: { 11: [] } })), '接口加载失败：题库数据不完整'],
  [
    'a list of nulls',
    changed((data) => Object.assign(data, { results: { 11: [null] } })),
    '接口加载失败：题库数据不完整',
  ],
  ['no packages', changed(({ extra_data }) => Object.assign(extra_data, { downloads: [] })), '无下载资源'],
])('an update that fails with %s leaves the old bank whole', async (_, reply, text) => {
  const before = [findBank('11'), await rows()]
  answer({ [BANK]: reply })
  await install()
  expect(toasts().at(-1)).toContain(text)
  expect(installJob.downloadFlag).toBe('star')
  expect([findBank('11'), await rows()]).toEqual(before)
})

test('an update that is cut off leaves the old questions their old pictures; the next one leaves no others', async () => {
  const before = Object.values(findBank('11')?.imageMap ?? {})
  let meanwhile: string[] = []
  vi.spyOn($store, 'writeBankRows').mockImplementationOnce(async () => {
    // here the phone may end the app
    meanwhile = await listFiles()
    throw new Error()
  })
  await install()
  expect(meanwhile).toEqual(expect.arrayContaining(before))
  expect(meanwhile.length).toBe(2 * before.length)

  await unpack(new Blob([zipSync({ 'left.png': new Uint8Array(1) })]), '_doc/question_images/left')
  await install()
  const pictures = Object.values(findBank('11')?.imageMap ?? {})
  expect((await listFiles()).sort()).toEqual(pictures.sort())
  expect(pictures).not.toEqual(before)
})

test('a bank whose content is lost is offered again, and its download brings it back', async () => {
  setStorage('11-offlineExamData', { answers: { 1: 'A' } })
  await $store.EXECUTESQL('DELETE FROM question_bank')
  await offerLostBanks()
  expect(isOutdated(undefined, findBank('11'))).toBe(true)
  await install()
  expect(await rows()).toBe(findBank('11')?.qnum)
  expect(isOutdated(undefined, findBank('11'))).toBe(false)
  expect(getStorage('11-offlineExamData')).toEqual({ answers: { 1: 'A' } })
})

test('a full phone: rows that cannot be written end an update with its failure, and change nothing', async () => {
  const before = [findBank('11'), await rows()]
  vi.spyOn($store, 'writeBankRows').mockRejectedValueOnce(new Error('disk I/O error'))
  await install()
  expect(toasts().at(-1)).toBe('更新失败')
  expect([findBank('11'), await rows()]).toEqual(before)
})

test('a damaged package costs its new pictures, not the bank; the current bank follows its update', async () => {
  const pictures = findBank('11')?.imageMap
  answer({
    'test-image': () => new Response('no archive'),
    [BANK]: changed(({ results }) => Object.assign(results, { 11: (results[11] as unknown[]).slice(0, 20) })),
  })
  await install()
  expect(toasts().some((text) => text.endsWith('处理失败'))).toBe(true)
  expect(findBank('11')).toMatchObject({ imageMap: pictures, incomplete: true })
  expect(await rows()).toBe(20)
  expect($store.currentBankQuestions).toMatchObject({ results: { 11: { length: 20 } } })
  expect(getSelectedBank()?.downloadTime).toBe(findBank('11')?.downloadTime)
})

test('a private window that keeps no files says so at once', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {})
  vi.spyOn(navigator.storage, 'getDirectory').mockRejectedValue(new DOMException('out of memory', 'UnknownError'))
  const asked = vi.spyOn(globalThis, 'fetch')
  await install()
  expect(toasts()).toEqual(['无痕浏览时无法保存下载内容，请在普通窗口中打开'])
  expect(asked).not.toHaveBeenCalled()
})

test('a wipe stops a running job, which leaves nothing behind', async () => {
  answer({
    async [BANK](real) {
      clearBankTables()
      await clearAllStorageData()
      clearAllLocalQuestionBanksOnLogout()
      return real
    },
  })
  await install()
  expect(await rows()).toBe(0)
  expect(getStorage('downloadedQuestionBanks')).toBe('')
  expect(storageKeys().filter((key) => key.startsWith('11-'))).toEqual([])
  expect(toasts()).toEqual([])
})
