import { expect, test } from 'vitest'
import { keepCounts } from './counts'

/** A back end that has 2 pieces, never fewer than one, and loses what `line` says. */
function startCart(line: string[]) {
  const cart = { has: 2, shown: 2, sent: 0, atOnce: 0 }
  const counts = keepCounts(
    async (_, step) => {
      cart.sent += 1
      cart.atOnce += 1
      await Promise.resolve()
      expect(cart.atOnce).toBe(1)
      cart.atOnce -= 1
      const fate = line.shift() ?? 'ok'
      if (fate === 'lost') throw new Error('no reply')
      if (fate === 'refused' || cart.has + step < 1) return false
      cart.has += step
      return true
    },
    (_, count) => {
      cart.shown = count
    },
  )
  return { cart, change: (by: 1 | -1) => counts.change(7, cart.shown, by) }
}

test.each([
  { taps: [1, 1, 1], line: [], shows: 5, ends: 5, sent: 3 },
  // thought better of before the back end heard of it
  { taps: [1, 1, -1], line: [], shows: 3, ends: 3, sent: 1 },
  { taps: [1, 1, 1], line: ['ok', 'refused'], shows: 5, ends: 3, sent: 2 },
  { taps: [1, 1], line: ['lost'], shows: 4, ends: 2, sent: 1 },
] as const)('$taps on a line that is $line: $shows at once, then $ends', async ({ taps, shows, ends, sent, line }) => {
  const { cart, change } = startCart([...line])
  const [settled] = taps.map(change)
  expect(cart.shown).toBe(shows)
  await settled?.catch(() => {})
  expect(cart).toMatchObject({ has: ends, shown: ends, sent })
  await change(1)
  expect(cart.shown).toBe(ends + 1)
})
