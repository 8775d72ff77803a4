import { beforeAll, beforeEach, expect, test, vi } from 'vitest'
import { openStorage } from '@/platform/storage'
import { SendQueue } from './sendQueue'
import { setToken } from './token'

const NO_REPLY = '网络异常，请稍后重试'
/** What else is asked of the back end */
const others = vi.spyOn(globalThis, 'fetch')

beforeAll(() => openStorage('queue'))
beforeEach(() => {
  others.mockImplementation(async () => new Response('{}'))
  vi.spyOn(console, 'error').mockImplementation(() => {})
})

test('what a dead connection held back arrives in its order, once, also by a queue that was made anew', async () => {
  const sent: string[] = []
  let reached = false
  const send = async (entry: string) => {
    if (!reached) throw new Error(NO_REPLY)
    sent.push(entry)
    return { code: 0 }
  }
  others.mockRejectedValue(new Error('no network'))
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

test('what the back end refuses only for now is sent again', async () => {
  const replies = [{ code: 500, msg: '系统繁忙，请稍后再试' }, { code: 500 }, { code: 0 }]
  const queue = SendQueue.of<number>('busy', async () => replies.shift() ?? {})
  queue.add(1)
  expect(await queue.flush()).toBe(true)
  expect([replies, queue.waiting]).toEqual([[], []])
})

test.each(['服务器开小差了', NO_REPLY])(
  'what fails each time with "%s" while others get through steps aside, stays, and never undoes what is newer',
  async (failure) => {
    interface Answer {
      question: number
      letter: string
    }
    const saved: string[] = []
    const broken = new Set(['A', 'B'])
    const send = async ({ question, letter }: Answer) => {
      if (broken.has(letter)) throw new Error(failure)
      saved.push(question + letter)
      return { code: 0 }
    }
    const queue = SendQueue.of<Answer>(failure, send, {
      outdated: (aside, { question }) => (aside.question === question ? undefined : aside),
    })
    for (const [question, letter] of [
      [1, 'A'],
      [2, 'B'],
      [3, 'C'],
      [1, 'D'],
      [5, 'E'],
    ] as const)
      queue.add({ question, letter })
    expect(await queue.flush()).toBe(true)
    expect(saved).toEqual(['3C', '1D', '5E'])
    expect(queue.waiting).toEqual([{ question: 2, letter: 'B' }])

    // it may keep silent for long: the next ones don't wait for it again
    queue.add({ question: 6, letter: 'F' })
    broken.clear()
    expect(await queue.flush()).toBe(true)
    expect([saved.slice(3), queue.waiting]).toEqual([['6F', '2B'], []])
  },
)

test('whoever waits has it sent anew where the line has gone silent; what was taken back takes nothing newer along', async () => {
  vi.useFakeTimers({ toFake: ['Date'] })
  const replies: (() => void)[] = []
  const queue = SendQueue.of<string>('silent', () => new Promise((resolve) => replies.push(() => resolve({ code: 0 }))))
  queue.add('first')
  await vi.waitFor(() => expect(replies).toHaveLength(1))
  expect(await queue.flush(20)).toBe(false)
  vi.setSystemTime(Date.now() + 10_000)
  const anew = queue.flush(5000)
  await vi.waitFor(() => expect(replies).toHaveLength(2))
  queue.clear()
  queue.add('second')
  replies[0]?.()
  replies[1]?.()
  await vi.waitFor(() => expect(replies).toHaveLength(3))
  expect(queue.waiting).toEqual(['second'])
  replies[2]?.()
  expect([await anew, queue.waiting]).toEqual([true, []])
  vi.useRealTimers()
})

test('what steps aside stays as it was, though it is a list', async () => {
  const queue = SendQueue.of<string[]>('lists', async ([id]) => ({ code: id === 'a' ? 500 : 0 }))
  for (const entry of [['a'], ['b']]) queue.add(entry)
  await queue.flush()
  expect(queue.waiting).toEqual([['a']])
})

test('what hung until the back end gave up is not repeated beside what is newer', async () => {
  vi.useFakeTimers({ toFake: ['Date'] })
  const sent: string[] = []
  let giveUp = () => {}
  const queue = SendQueue.of<string>('late', (entry) => {
    sent.push(entry)
    return new Promise((_, reject) => {
      if (sent.length === 1) giveUp = () => reject(new Error('504'))
    })
  })
  queue.add('older')
  await vi.waitFor(() => expect(sent).toHaveLength(1))
  vi.setSystemTime(Date.now() + 10_000)
  queue.add('newer')
  const anew = queue.flush(600)
  giveUp()
  expect(await anew).toBe(false)
  expect(sent).toEqual(['older', 'newer'])
  vi.useRealTimers()
})

test('whoever waits for it asks for nothing more once somebody else has signed in', async () => {
  setToken('T1')
  const queue = SendQueue.of<string>('left', () => new Promise(() => {}))
  queue.add('answer')
  const waited = queue.flush(20)
  setToken('T2')
  await expect(waited).rejects.toThrow()
})
