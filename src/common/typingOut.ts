import { onScopeDispose, ref } from 'vue'
import { steadyNow } from '@/platform/clock'

const CHARACTER_TAKES = 80

/** Types a text out, one whole character every 80 ms by the clock. The text may still grow. */
export function useTypingOut() {
  const text = ref('')
  let characters: string[] = []
  let started = 0
  let timer: ReturnType<typeof setInterval> | undefined

  const stop = () => {
    clearInterval(timer)
    timer = undefined
  }
  const tick = () => {
    const count = Math.floor((steadyNow() - started) / CHARACTER_TAKES)
    text.value = characters.slice(0, count).join('')
    if (count >= characters.length) stop()
  }
  onScopeDispose(stop)

  return {
    text,
    stop,
    typeOut(whole: string) {
      stop()
      characters = [...whole]
      started = steadyNow()
      text.value = ''
      timer = setInterval(tick, CHARACTER_TAKES)
    },
    /** More of the same text has arrived */
    grow(whole: string) {
      const typed = characters.length
      characters = [...whole]
      if (timer || characters.length <= typed) return
      // all that was there is typed: go on from its end, not from where the clock would be by now
      started = steadyNow() - typed * CHARACTER_TAKES
      timer = setInterval(tick, CHARACTER_TAKES)
    },
  }
}
