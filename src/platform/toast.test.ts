import { beforeEach, expect, test, vi } from 'vitest'
import { openPage, relaunch, setUpPages } from './pageStack'
import { hideLoading, showLoading, toast, whileLoading } from './toast'

const waits = () => document.body.classList.contains('van-toast--unclickable')
const words = () => document.querySelector('.van-toast:not([style*="display: none"])')?.textContent

beforeEach(() => {
  setUpPages({ routes: { '/a': {}, '/b': {} }, tabs: [], entry: '', home: '' }, () => {})
  relaunch('/a')
})

test('a loading notice goes with its page, and its end takes down no later one', async () => {
  const hide = showLoading('加载中')
  await vi.waitFor(() => expect(waits()).toBe(true))
  openPage('/b')
  await vi.waitFor(() => expect(waits()).toBe(false))
  showLoading('上传中')
  hide()
  await vi.waitFor(() => expect([waits(), words()]).toEqual([true, '上传中']))
  hideLoading()
  await vi.waitFor(() => expect(waits()).toBe(false))
})

test('a success text stays when its page goes', async () => {
  toast('保存成功')
  openPage('/b')
  hideLoading()
  await vi.waitFor(() => expect(words()).toBe('保存成功'))
})

test('work that ends late takes down no notice of the next page, and knows that the user has gone on', async () => {
  let answer = (_: string) => {}
  const slow = whileLoading('加载中', async (left) => {
    const reply = await new Promise<string>((resolve) => {
      answer = resolve
    })
    return [reply, left.aborted]
  })
  await vi.waitFor(() => expect([waits(), words()]).toEqual([true, '加载中']))
  openPage('/b')
  const failing = whileLoading('上传中', () => new Promise((_, reject) => setTimeout(reject, 50, new Error('refused'))))
  answer('late')
  expect(await slow).toEqual(['late', true])
  await vi.waitFor(() => expect([waits(), words()]).toEqual([true, '上传中']))
  await expect(failing).rejects.toThrow('refused')
  await vi.waitFor(() => expect(waits()).toBe(false))
})
