import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { knoMultipleClicks, noMultipleClicks } from './clickGuards'

beforeEach(() => {
  vi.useFakeTimers()
})
afterEach(() => {
  vi.useRealTimers()
})

test('a second tap 200 ms later is dropped by the slow guard and runs under the quick one', () => {
  const page = { noClick: true, knoClick: true }
  const order = vi.fn()
  const next = vi.fn()
  const tapBoth = () => {
    noMultipleClicks.call(page, order)
    knoMultipleClicks.call(page, next)
  }
  tapBoth()
  vi.advanceTimersByTime(200)
  tapBoth()
  expect(order).toHaveBeenCalledTimes(1)
  expect(next).toHaveBeenCalledTimes(2)

  vi.advanceTimersByTime(101)
  tapBoth()
  expect(order).toHaveBeenCalledTimes(2)
})

test('an action that fails tells its caller and leaves the control usable', () => {
  const page = { noClick: true }
  const failing = () => {
    throw new Error('no ship')
  }
  expect(() => noMultipleClicks.call(page, failing)).toThrow('no ship')
  expect(page.noClick).toBe(false)
  vi.advanceTimersByTime(300)
  expect(page.noClick).toBe(true)
})
