import { beforeEach, expect, test, vi } from 'vitest'
import { openPage, relaunch } from './madeUpPages'
import { setUpPages } from './pageStack'
import { toast, whileLoading, whileSlow } from './toast'

const waits = () => document.body.classList.contains('van-toast--unclickable')
const words = () => document.querySelector('.van-toast:not([style*="display: none"])')?.textContent

/** Work that ends when it is told to, and gives whether the user had left by then. */
function begin(message: string) {
  let end = () => {}
  const answer = new Promise<void>((resolve) => {
    end = resolve
  })
  const left = whileLoading(message, async (signal) => {
    await answer
    return signal.aborted
  })
  return { end, left }
}

beforeEach(() => {
  setUpPages({ routes: { '/a': {}, '/b': {} }, tabs: [], entry: '', home: '' }, () => {})
  relaunch('/a')
})

test('a loading notice goes with its page; its work knows that, and takes down no later notice', async () => {
  const slow = begin('加载中')
  await vi.waitFor(() => expect([waits(), words()]).toEqual([true, '加载中']))
  openPage('/b')
  await vi.waitFor(() => expect(waits()).toBe(false))
  const next = begin('上传中')
  slow.end()
  expect(await slow.left).toBe(true)
  await vi.waitFor(() => expect([waits(), words()]).toEqual([true, '上传中']))
  next.end()
  expect(await next.left).toBe(false)
  await vi.waitFor(() => expect(waits()).toBe(false))
})

test('nobody is locked in for longer than 15 seconds', async () => {
  vi.useFakeTimers()
  const slow = begin('加载中')
  await vi.advanceTimersByTimeAsync(14_000)
  expect([waits(), words()]).toEqual([true, '加载中'])
  await vi.advanceTimersByTimeAsync(1000)
  expect([waits(), words()]).toEqual([false, '加载中'])
  vi.useRealTimers()
  slow.end()
  await slow.left
})

test('a quick answer flashes no notice, a slow one is told of', async () => {
  for (const [time, told] of [
    [100, false],
    [800, true],
  ] as const) {
    const answer = whileSlow(new Promise((resolve) => setTimeout(resolve, time, 'here')))
    await new Promise((resolve) => setTimeout(resolve, Math.min(time + 50, 500)))
    expect(words() === '加载中').toBe(told)
    expect(await answer).toBe('here')
  }
})

test('of two at once the notice stands until both have ended, also by a failure', async () => {
  const first = begin('删除中')
  const second = whileLoading('正在清理', () => Promise.reject(new Error('refused')))
  await expect(second).rejects.toThrow('refused')
  await vi.waitFor(() => expect([waits(), words()]).toEqual([true, '删除中']))
  first.end()
  await vi.waitFor(() => expect(waits()).toBe(false))
})

test('what another notice covers before it was read is told in another way', async () => {
  vi.useFakeTimers()
  const onMissed = vi.fn()
  for (const [stands, missed] of [
    [1100, 0],
    [60, 1],
  ]) {
    toast('支付成功', { onMissed })
    await vi.advanceTimersByTimeAsync(stands ?? 0)
    toast('网络异常')
    expect(onMissed).toHaveBeenCalledTimes(missed ?? 0)
  }
  vi.useRealTimers()
})

test('a success text stays when its page goes, and when the work ends that tells it', async () => {
  await whileLoading('保存中', async () => {
    toast('保存成功')
    openPage('/b')
  })
  await vi.waitFor(() => expect(words()).toBe('保存成功'))
})
