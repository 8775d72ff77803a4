import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { effectScope } from 'vue'
import { useCountdown } from './countdown'

const ended = vi.fn()
const make = () => effectScope().run(() => useCountdown(ended)) as ReturnType<typeof useCountdown>
const seconds = (count: number) => vi.advanceTimersByTime(count * 1000)
/** Only the clock on the wall goes on. */
const setClock = (by: number) => vi.setSystemTime(Date.now() + by * 1000)

beforeEach(() => void vi.useFakeTimers())
afterEach(() => {
  vi.useRealTimers()
  vi.clearAllMocks()
})

test('an exam: pauses are free, a locked phone and a clock set back gain no time, the end comes once', () => {
  const clock = make()
  clock.start(100, { of: 600 })
  seconds(10)
  expect([clock.left.value, clock.used.value]).toEqual([90, 510])
  clock.pause()
  seconds(1000)
  setClock(1000)
  clock.goOn()
  clock.goOn()
  seconds(10)
  setClock(-86_400)
  seconds(10)
  expect(clock.left.value).toBe(70)
  setClock(60)
  seconds(5)
  expect([clock.left.value, clock.running.value]).toEqual([5, true])
  setClock(3600)
  seconds(20)
  expect([clock.left.value, clock.used.value, clock.running.value]).toEqual([0, 600, false])
  expect(ended).toHaveBeenCalledTimes(1)
})

test.each([0, -5])('started with %i seconds left it ends at once, started paused when it goes on', (left) => {
  make().start(left)
  seconds(2)
  expect(ended).toHaveBeenCalledTimes(1)
  const clock = make()
  clock.start(left, { of: 60, paused: true })
  expect([clock.left.value, clock.used.value, ended.mock.calls.length]).toEqual([0, 60, 1])
  clock.goOn()
  seconds(2)
  expect(ended).toHaveBeenCalledTimes(2)
})
