import { afterEach, expect, test, vi } from 'vitest'
import type { ApiResponse } from './ajax'
import { isGone, lookAfter, switchTo, unlessDone, unlessGone } from './unlessDone'

afterEach(() => {
  vi.useRealTimers()
})

/** Milliseconds after a tap: when it arrives, and when an answer or the line's failure comes back */
test.each([
  { when: 'the reply is slow', arrives: 11_000, answer: 12_000, told: ['done', 12_000], sent: 1 },
  { when: 'the reply is late', arrives: 100, answer: 40_000, told: ['done', 8000], sent: 1 },
  { when: 'the reply is lost', arrives: 100, lost: 200, told: ['done', 200], sent: 1 },
  { when: 'the request is lost', lost: 200, told: ['failed', 200], again: ['done', 300], sent: 2 },
  { when: 'both are late', arrives: 20_000, answer: 25_000, told: ['failed', 15_000], again: ['done', 9000], sent: 1 },
])('within 15 seconds the user hears how it went, and it is done once, where $when', async (line) => {
  vi.useFakeTimers()
  const times = { isDone: 0, sent: 0 }
  const after = (time = 1e9) => new Promise((resolve) => setTimeout(resolve, time))
  const deed = async (): Promise<ApiResponse> => {
    times.sent += 1
    const { arrives, answer, lost } = times.sent > 1 ? { arrives: 200, answer: 300, lost: undefined } : line
    void after(arrives).then(() => {
      times.isDone += 1
    })
    const failure = after(lost).then(() => {
      throw new Error('the line is down')
    })
    await Promise.race([after(answer), failure])
    return { code: 200 }
  }
  const tap = async () => {
    const begun = Date.now()
    const told = unlessDone(line.when, async () => times.isDone > 0, deed).then(
      () => 'done',
      () => 'failed',
    )
    const heard = told.then((how) => [how, Date.now() - begun])
    await vi.advanceTimersByTimeAsync(16_000)
    return heard
  }
  expect(await tap()).toEqual(line.told)
  if (line.again) expect(await tap()).toEqual(line.again)
  await vi.advanceTimersByTimeAsync(60_000)
  expect(times).toEqual({ isDone: 1, sent: line.sent })
})

test.each([
  { there: false, reply: {} },
  { there: true, reply: { code: 500, msg: '不能删除' } },
])('a deletion that is refused has failed only where it is still there: $there', async ({ there, reply }) => {
  const refuse = async () => ({ code: 500, msg: '不能删除' })
  expect(await unlessGone(`delete ${there}`, async () => !there, refuse)).toEqual(reply)
})

test.each([
  { rows: [{ id: 8 }], total: 1, gone: true },
  { rows: [{ id: 8 }, { id: 7 }], total: 2, gone: false },
  { rows: [{ id: 8 }], total: 2, gone: false },
])('a list of $total with $rows: 7 is gone, $gone', async ({ gone, ...reply }) => {
  expect(await isGone(Promise.resolve(reply), 7)).toBe(gone)
})

test.each([
  { when: 'the reply got lost', on: true, before: true, taps: [true] },
  { when: 'the request got lost', on: false, before: true, taps: [true] },
  { when: 'another page still shows how it was', on: false, before: false, taps: [true, true] },
  { when: 'the user changes their mind', on: false, before: false, taps: [true, false] },
])('a switch stands as the user wants it where $when', async ({ on, before, taps }) => {
  let isOn = on
  const what = `like ${on} ${before} ${taps}`
  const flip = async () => {
    isOn = !isOn
    return { code: 200 }
  }
  const lost = async (): Promise<ApiResponse> => {
    throw new Error('the line is down')
  }
  if (before) await switchTo(what, true, async () => isOn, lost).catch(() => {})
  for (const wanted of taps) await switchTo(what, wanted, async () => isOn, flip)
  expect(isOn).toBe(taps.at(-1))
})

test('a like whose answer got lost has an id all the same, by which its author is told', async () => {
  let likes: number[] = []
  let last = 0
  const flip = async () => {
    last += 1
    likes = likes.length ? [] : [last]
    return { code: 200, data: last }
  }
  const lost = async (): Promise<ApiResponse> => {
    await flip()
    throw new Error('the line is down')
  }
  const like = (send: () => Promise<ApiResponse>) =>
    switchTo('like with an id', true, async () => likes.length > 0, send, true)
  await expect(like(lost)).rejects.toThrow()
  expect([(await like(flip)).data]).toEqual(likes)
  // told of it once
  expect((await like(flip)).data).toBeUndefined()
  expect(likes).toHaveLength(1)
})

test('a deed without an answer is repeated only where it is not so', async () => {
  let followed = false
  const follow = () =>
    unlessDone(
      'follow 7',
      async () => followed,
      async () => {
        followed = !followed
        return { code: 200 }
      },
    )
  const lost = unlessDone(
    'follow 7',
    // nor can it be looked up
    () => Promise.reject(new Error('the line is down')),
    async () => {
      followed = true
      throw new Error('the line is down')
    },
  )
  await expect(lost).rejects.toThrow()
  await follow()
  expect(followed).toBe(true)
  // answered: the next tap is a new wish
  await follow()
  expect(followed).toBe(false)
})

test('a deed without an answer has failed only where the page, read again, shows it undone', async () => {
  let followed = false
  let shown = false
  const look = async () => {
    shown = followed
  }
  const lost = async (arrives: boolean) => {
    followed = arrives
    throw new Error('the line is down')
  }
  await lookAfter(lost(true), look, () => shown)
  await expect(lookAfter(lost(false), look, () => shown)).rejects.toThrow('the line is down')
})
