/** Drops the taps that follow a tap too soon. All guarded controls of a page share the page's flag. */
function guard<Flag extends string>(flag: Flag, pause: number) {
  return function (this: Record<Flag, boolean>, action: () => void): void {
    if (!this[flag]) return
    this[flag] = false
    try {
      action.call(this)
    } finally {
      setTimeout(() => {
        this[flag] = true
      }, pause)
    }
  }
}

export const noMultipleClicks = guard('noClick', 300)
export const knoMultipleClicks = guard('knoClick', 100)
