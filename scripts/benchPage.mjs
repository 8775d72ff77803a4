/** Runs in every page before the app does, and keeps the time there: asking from outside would add to it. */
export function watchPage(home) {
  const drawn = () => new Promise((resolve) => requestAnimationFrame(() => setTimeout(resolve)))

  /** Settles when the home tab stands and the splash screen has gone. */
  const usable = new Promise((resolve) => {
    const observer = new MutationObserver(async () => {
      if (document.getElementById('splash') || !document.querySelector(`[data-route="${home}"] .home`)) return
      observer.disconnect()
      const at = Date.now()
      await drawn()
      resolve({ took: performance.now(), at })
    })
    observer.observe(document, { childList: true, subtree: true })
  })

  let saved = Number.NaN
  const { transaction } = IDBDatabase.prototype
  IDBDatabase.prototype.transaction = function (...options) {
    const begun = transaction.apply(this, options)
    if (options[1] === 'readwrite') begun.addEventListener('complete', () => (saved = performance.now()))
    return begun
  }

  /** Gives the time since `start` at which this stood on the screen. */
  async function seen({ selector, text = '' }, start) {
    while (!document.querySelector(selector)?.textContent.includes(text)) {
      if (performance.now() - start > 60_000) {
        const toast = document.querySelector('.van-toast')?.textContent
        throw new Error(`${selector} ${text} is not to be seen${toast ? `, but: ${toast}` : ''}`)
      }
      await drawn()
    }
    return performance.now() - start
  }

  /** Called before a finger taps. Gives the milliseconds from lifting it until each of these was done. */
  async function tap(awaited) {
    const lifted = await new Promise((resolve) => {
      addEventListener('click', ({ timeStamp }) => resolve(timeStamp), { capture: true, once: true })
    })
    saved = Number.NaN
    await drawn()
    const times = { drawn: performance.now() - lifted }
    if (awaited) times.shown = await seen(awaited, lifted)
    // the last write that the tap has led to
    await new Promise((resolve) => setTimeout(resolve, 700))
    times.saved = saved - lifted
    return times
  }

  async function open(address, selector) {
    const start = performance.now()
    location.hash = `#${address}`
    // what is on top by now may match, too
    while (!document.querySelector(`.layer.top[data-route="${address.replace(/\?.*/, '')}"]`)) await drawn()
    return seen({ selector }, start)
  }

  async function longestFrame() {
    const frames = []
    let last = performance.now()
    while (frames.length < 45) {
      const now = await new Promise(requestAnimationFrame)
      frames.push(now - last)
      last = now
    }
    return Math.max(...frames.slice(1))
  }

  window.bench = { usable, tap, open, longestFrame }
}
