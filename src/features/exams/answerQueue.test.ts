/*
 * Tries the queue with made-up senders and a clock that stands still until a test moves it, so
 * that slow sends and pauses between rounds cost no real time.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { answerQueue } from './answerQueue'

beforeEach(() => {
  vi.useFakeTimers()
})
afterEach(() => {
  vi.useRealTimers()
})

test('of two quick answers the last one stands, however slowly the first one goes', async () => {
  const arrived: string[] = []
  const send = async (answer: string) => {
    // A takes far longer than B: sent side by side, B would arrive first and A would have the last
    // word.
    await new Promise((resolve) => setTimeout(resolve, answer === 'A' ? 900 : 10))
    arrived.push(answer)
    return true
  }
  const queue = answerQueue({}, send, () => {})
  queue.add(7, 'A')
  queue.add(7, 'B')
  const flushed = queue.flush()
  // `flush` is awaited only after the timers have run, as its sends wait for them.
  await vi.runAllTimersAsync()
  expect(await flushed).toBe(true)
  expect(arrived).toEqual(['A', 'B'])
})

test('a dead line holds the answers and the hand-in, until there is a network again', async () => {
  let online = false
  const arrived: string[] = []
  const kept = vi.fn()
  const send = async (answer: string) => {
    if (!online) throw new Error('no network')
    arrived.push(answer)
    return true
  }
  const queue = answerQueue({ 1: 'C' }, send, kept)
  queue.add(2, 'D')
  // The round stops at the first failure, so D is not even tried, and both are kept.
  expect(await queue.flush()).toBe(false)
  expect(kept).toHaveBeenLastCalledWith({ 1: 'C', 2: 'D' })
  online = true
  // As long as the queue's pause, after which it starts again by itself.
  await vi.advanceTimersByTimeAsync(5000)
  expect(arrived).toEqual(['C', 'D'])
  expect(kept).toHaveBeenLastCalledWith({})
})

test('an answer that the back end refuses holds up neither the others nor the hand-in', async () => {
  const arrived: string[] = []
  // `push` gives the new length: 1 for the first answer, which is thus refused, and 2 for the
  // second, which is accepted.
  const queue = answerQueue({ 1: 'no', 2: 'yes' }, async (answer) => arrived.push(answer) > 1, vi.fn())
  expect(await queue.flush()).toBe(true)
  expect(arrived).toEqual(['no', 'yes'])
  // The refused answer still waits and has set the timer for another round.
  queue.stop()
})
