/** Pixels that a finger must have moved down by when it is lifted */
const FAR = 150

/** Listeners for what a downward swipe closes. */
export function useSwipeDown(close: () => void) {
  let start = 0
  let last = 0
  return {
    onTouchstart({ touches }: TouchEvent) {
      start = touches[0]?.clientY ?? 0
      last = start
    },
    onTouchmove({ touches }: TouchEvent) {
      last = touches[0]?.clientY ?? last
    },
    onTouchend() {
      if (last - start > FAR) close()
    },
  }
}
