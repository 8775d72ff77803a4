/*
 * Runs the race between the back end and the phone's own copy on fake timers, which also drive
 * `Date.now()`, so waits of many seconds are measured exactly and cost no real time. The
 * platform's network check is mocked and says wifi unless a case overrides it. Requests that
 * outlast their patience stay in a set shared by the whole module, so each test has to let its own
 * settle.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { networkType } from '@/platform/device'
import { askOrRecall } from './network'

vi.mock('@/platform/device', () => ({ networkType: vi.fn(async () => 'wifi') }))

beforeEach(() => vi.useFakeTimers())
afterEach(async () => {
  await vi.runAllTimersAsync() // nothing hangs any more
  vi.useRealTimers()
})

/** The back end's answer after so many milliseconds; a failure where it has none. */
const after = (time: number, answer?: string) => () =>
  new Promise<string>((resolve, reject) => setTimeout(() => (answer ? resolve(answer) : reject(Error('broken'))), time))

// The 17,000 is 2000 of patience, then 15,000 more because the phone has nothing to give.
test.each([
  { network: 'wifi', ask: after(500, 'service'), phone: 'pack', answer: 'service', within: 500 },
  { network: 'wifi', ask: after(60_000), phone: 'pack', answer: 'pack', within: 2000 },
  { network: 'wifi', ask: after(100), phone: 'pack', answer: 'pack', within: 100 },
  { network: 'wifi', ask: after(9000, 'service'), phone: undefined, answer: 'service', within: 9000 },
  { network: 'wifi', ask: after(60_000), phone: undefined, answer: 'failed', within: 17_000 },
  { network: 'none', ask: after(0, 'service'), phone: undefined, answer: undefined, within: 0 },
])('$network, the phone has $phone: $answer after $within ms', async ({ network, ask, phone, answer, within }) => {
  vi.mocked(networkType).mockResolvedValueOnce(network)
  const begun = Date.now()
  const settled = askOrRecall(ask, async () => phone)
    .catch(() => 'failed')
    .then((found) => [found, Date.now() - begun])
  await vi.advanceTimersByTimeAsync(20_000)
  expect(await settled).toEqual([answer, within])
})

test('while one request hangs the phone answers the next at once', async () => {
  const recall = async () => 'pack'
  const first = askOrRecall(after(60_000), recall)
  await vi.advanceTimersByTimeAsync(2000)
  await first
  const second = askOrRecall(after(60_000), recall)
  // The first request is still hanging, so the patience is 0 instead of 2000.
  await vi.advanceTimersByTimeAsync(0)
  expect(await second).toBe('pack')
})
