/** How far the phone's two clocks may drift apart before it means something, in milliseconds */
const DRIFT = 1000

/** What the clock on the wall is ahead of the one that only counts while the phone is awake. */
const difference = () => Date.now() - performance.now()
let known = difference()
let slept = 0

/**
 * Milliseconds on a clock that only goes forward. The phone's sleep counts; a user, or a network, that sets the time
 * back doesn't stop it.
 */
export function steadyNow(): number {
  const change = difference() - known
  if (Math.abs(change) > DRIFT) {
    known += change
    slept += Math.max(0, change)
  }
  return performance.now() + slept
}
