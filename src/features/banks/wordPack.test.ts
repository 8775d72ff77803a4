/*
 * Runs the word pack's download against a real table and storage, with only the network's answer
 * and the toasts replaced. Each test starts from an installed pack that is a week old and holds
 * the single word "old", so a failed update shows by that word still being there.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { watch } from 'vue'
import { select } from '@/platform/database'
import { getStorage, openStorage, setStorage } from '@/platform/storage'
import { toast } from '@/platform/toast'
import { $store } from '@/store'
import { clearBankTables } from './wipe'
import { checkResourceUpdateStatus, downloadOk, wordPack } from './wordPack'

vi.mock('@/platform/toast')

/**
 * Builds a new `Response` for each call, because a body can be read only once.
 */
const answer = (body: unknown, status = 200) =>
  vi.spyOn(globalThis, 'fetch').mockImplementation(async () => new Response(JSON.stringify(body), { status }))
const words = async () => {
  const rows = await select<{ word: string }>('questionBank', 'SELECT word FROM question_translation ORDER BY id')
  return rows.map(({ word }) => word)
}
const A_WEEK_AGO = Date.now() - 604_800_000

// The table must exist before the old word is written, and both storage keys must be set before
// `checkResourceUpdateStatus` reads them into `wordPack`.
beforeEach(async () => {
  await openStorage('word-pack')
  $store.IS_OPEN_DATABASE()
  $store.OPEN_DATABASE()
  $store.IS_HAVE_TABLE()
  await $store.writeWords([{ word: 'old' }])
  setStorage('resourceUpdate', true)
  setStorage('lastResourceUpdateTime', A_WEEK_AGO)
  checkResourceUpdateStatus()
  expect(wordPack.due).toBe(true)
  vi.clearAllMocks()
  vi.spyOn(console, 'error').mockImplementation(() => {})
})

// A failed update leaves the time of the last one untouched, so the pack stays due. In the fourth
// case one unusable entry keeps the good one out as well: the list is stored whole or not at all.
test.each([
  [{ code: 0, data: [{ word: "bo's'n", trans: '{}' }, { trans: '{}' }] }, 200, ["bo's'n", ''], undefined],
  [{ code: 0 }, 200, ['old'], '接口加载/生成SQL失败：接口返回为空'],
  [{ code: 0, data: [] }, 200, ['old'], '接口加载/生成SQL失败：无下载数据'],
  [{ code: 0, data: [{ word: 'new' }, { word: {} }] }, 200, ['old'], '下载失败，请检查手机存储空间'],
  ['', 502, ['old'], '接口加载/生成SQL失败：服务器开小差了'],
])('an update answered with %j, status %i, leaves %j', async (body, status, left, says) => {
  answer(body, status)
  await downloadOk()
  expect(await words()).toEqual(left)
  expect(wordPack).toMatchObject({ installed: true, due: Boolean(says), downloadFlag: says ? 'star' : 'complete' })
  expect(vi.mocked(toast).mock.lastCall?.[0]).toBe(says)
})

// 401 words go in three portions, each a third of the 9 points between 70 and 79, hence steps of
// 3.
test('the bar moves on with every 200 words that are stored', async () => {
  answer({ code: 0, data: Array.from({ length: 401 }, () => ({ word: 'bow' })) })
  const seen: number[] = []
  // Without `sync` the watcher would merge changes made in the same tick and miss steps.
  const stop = watch(
    () => wordPack.percent,
    (percent) => seen.push(percent),
    { flush: 'sync' },
  )
  await downloadOk()
  stop()
  // What comes before 70 depends on the clock and is cut off.
  expect(seen.slice(seen.indexOf(70))).toEqual([70, 73, 76, 79, 99, 99.5, 100])
})

test('after a wipe the pack is not installed, also when the wipe came between its words and their end', async () => {
  answer({ code: 0, data: [{ word: 'new' }] })
  // Taken before the spy is set, so that the replacement can still call the real method.
  const write = $store.writeWords
  // The wipe is issued right after the write and aborts the download, which notices only once the
  // bar has run out. It then neither records the pack as installed nor shows a message.
  vi.spyOn($store, 'writeWords').mockImplementationOnce((given) => {
    const written = write(given)
    clearBankTables()
    return written
  })
  await downloadOk()
  expect(await words()).toEqual([])
  expect(getStorage('resourceUpdate')).toBe('')
  expect(toast).not.toHaveBeenCalled()
})
