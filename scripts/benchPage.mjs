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

  /** Called before a finger taps. Gives the milliseconds from lifting it until each of these was done. */
  async function tap(text) {
    const lifted = await new Promise((resolve) => {
      addEventListener('click', ({ timeStamp }) => resolve(timeStamp), { capture: true, once: true })
    })
    await drawn()
    const times = { drawn: performance.now() - lifted }
    while (text && !document.querySelector('.van-toast')?.textContent.includes(text)) await drawn()
    times.shown = performance.now() - lifted
    // the last write that the tap has led to
    await new Promise((resolve) => setTimeout(resolve, 700))
    times.saved = saved - lifted
    return times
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

  window.bench = { usable, tap, longestFrame }
}
