import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { relaunch } from '@/platform/madeUpPages'
import { type ModalOptions, showModal } from '@/platform/modal'
import { onPageEvent, type Page, setUpPages, topPage } from '@/platform/pageStack'
import { toast } from '@/platform/toast'
import { confirm } from './confirm'

vi.mock('@/platform/modal')
vi.mock('@/platform/toast')
beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

test('a deed on a dead line gives the dialog back, and is done once however often the user says yes', async () => {
  let reply = (_: { code: number }) => {}
  const deed = vi.fn(() => new Promise<{ code: number }>((resolve) => (reply = resolve)))
  void confirm({ text: '确定删除吗?', deed })
  const [{ action }] = vi.mocked(showModal).mock.lastCall as [Required<ModalOptions>]
  const first = action()
  await vi.advanceTimersByTimeAsync(15_000)
  expect(await first).toBe(false)
  expect(toast).toHaveBeenCalledWith('网络异常，请稍后重试')
  const second = action()
  reply({ code: 200 })
  expect([await second, await action(), deed.mock.calls.length]).toEqual([true, true, 1])
})

test('whoever gives up after a try without an answer sees what has become of it', async () => {
  const reload = vi.fn()
  setUpPages({ routes: { '/list': {} }, tabs: [], entry: '', home: '' }, () => {})
  relaunch('/list')
  onPageEvent(topPage() as Page, 'refresh', reload)
  vi.mocked(showModal).mockImplementationOnce(async ({ action }) => {
    await action?.()
    return false
  })
  const lost = () => Promise.reject(new Error('the line is down'))
  expect(await confirm({ text: '确定删除吗?', deed: lost })).toBe(false)
  await vi.waitFor(() => expect(reload).toHaveBeenCalledOnce())
})
