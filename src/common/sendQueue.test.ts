import { beforeAll, expect, test, vi } from 'vitest'
import { openStorage } from '@/platform/storage'
import { SendQueue } from './sendQueue'

beforeAll(() => openStorage('queue'))

test('what a dead connection held back arrives in its order, once, also by a queue that was made anew', async () => {
  const sent: string[] = []
  let reached = false
  const send = async (entry: string) => {
    if (!reached) throw new Error('网络异常，请稍后重试')
    sent.push(entry)
    return { code: 0 }
  }
  vi.spyOn(console, 'error').mockImplementation(() => {})
  const queue = SendQueue.of<string>('answers', send)
  for (const entry of ['first', 'second']) queue.add(entry)
  expect(await queue.flush()).toBe(false)
  expect(queue.waiting).toEqual(['first', 'second'])

  reached = true
  const [same, done] = [SendQueue.of('answers', send), queue.flush()]
  same.add('third')
  expect(await done).toBe(true)
  expect(await same.flush()).toBe(true)
  expect(sent).toEqual(['first', 'second', 'third'])
})

test('a refusal is told and over; without a session everything waits', async () => {
  const codes = [500, 0, 401]
  const queue = SendQueue.of<number>('refused', async () => ({ code: codes.shift(), msg: '考试已结束' }))
  for (const entry of [1, 2, 3]) queue.add(entry)
  expect(await queue.flush()).toBe(false)
  expect(queue.waiting).toEqual([3])
})

test('what the back end fails at each time steps aside, stays, and never undoes what is newer', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {})
  interface Answer {
    question: number
    letter: string
  }
  const saved: string[] = []
  const broken = new Set(['A', 'B'])
  const send = async ({ question, letter }: Answer) => {
    if (broken.has(letter)) throw new Error('服务器开小差了')
    saved.push(question + letter)
    return { code: 0 }
  }
  const queue = SendQueue.of<Answer>('stuck', send, {
    outdated: (aside, { question }) => (aside.question === question ? undefined : aside),
  })
  for (const [question, letter] of [
    [1, 'A'],
    [2, 'B'],
    [3, 'C'],
    [1, 'D'],
  ] as const)
    queue.add({ question, letter })
  expect(await queue.flush()).toBe(true)
  expect(saved).toEqual(['3C', '1D'])
  expect(queue.waiting).toEqual([{ question: 2, letter: 'B' }])

  broken.clear()
  expect(await queue.flush()).toBe(true)
  expect([saved.at(-1), queue.waiting]).toEqual(['2B', []])
})
