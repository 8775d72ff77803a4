/** Taps for unit tests as a browser makes them of a finger, at the times that the test wants, however busy the machine. */
import { cdp } from 'vitest/browser'

const devtools = cdp() as unknown as { send(method: string, values: object): Promise<void> }

/** The first message would be overtaken by the next ones. */
const ready = devtools.send('Runtime.evaluate', { expression: '0' })
/** In seconds, ahead of whatever else happens in the test */
let now = Date.now() / 1000 + 60

/**
 * Taps the middle of what is there now, some times in quick succession, wherever that has gone meanwhile. `after` and
 * `pause` are seconds from finger to finger; `swipe` are pixels. A busy page hears of all fingers at once.
 */
export async function tap(
  element?: Element | null,
  { times = 1, after = 1, pause = 0.15, swipe = 0, isBusy = false } = {},
): Promise<void> {
  const { x, y, width, height } = element?.getBoundingClientRect() ?? new DOMRect()
  await ready
  const sent: Promise<void>[] = []
  for (let nth = 0; nth < times; nth++) {
    now += nth ? pause : after
    const point = { x: x + width / 2 + 3 * nth, y: y + height / 2 }
    const touch = (type: string, ...touchPoints: object[]) =>
      sent.push(devtools.send('Input.dispatchTouchEvent', { type, touchPoints, timestamp: now }))
    // at once, or a slow machine makes a long press of it
    touch('touchStart', point)
    if (swipe) touch('touchMove', { ...point, x: point.x + swipe })
    touch('touchEnd')
    if (!isBusy) await Promise.all(sent)
  }
  const end = performance.now() + (isBusy ? 500 : 0)
  while (performance.now() < end) {
    // nothing else gets a turn
  }
  await Promise.all(sent)
}
