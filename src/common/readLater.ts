import { onScopeDispose } from 'vue'
import { reread } from '@/platform/pageStack'

/** Milliseconds, twice as many with each miss */
const FIRST_PAUSE = 3000

/**
 * For what is still shown though it couldn't be read again, of which nobody hears: once the line is back, it tells what the
 * user has done since. `soon()` after a miss, `stop()` as it is read anyway, `reset()` when it has come.
 */
export function useReadLater(read: () => unknown) {
  let waiting: ReturnType<typeof setTimeout> | undefined
  let misses = 0
  let isGone = false
  const stop = () => clearTimeout(waiting)
  onScopeDispose(() => {
    isGone = true
    stop()
  }, true)
  return {
    stop,
    soon() {
      stop()
      if (isGone) return
      const again = () => {
        misses += 1
        reread(read)
      }
      waiting = setTimeout(again, FIRST_PAUSE * 2 ** misses)
    },
    reset() {
      misses = 0
    },
  }
}
