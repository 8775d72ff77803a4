import { onScopeDispose, ref } from 'vue'
import { steadyNow } from '@/platform/clock'

/** Types a text out, one whole character every so many milliseconds by the clock. It may still grow, and change. */
export function useTypingOut(characterTakes = 80) {
  const text = ref('')
  let characters: string[] = []
  let started = 0
  let timer: ReturnType<typeof setInterval> | undefined

  const stop = () => {
    clearInterval(timer)
    timer = undefined
  }
  const tick = () => {
    const count = Math.floor((steadyNow() - started) / characterTakes)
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
      timer = setInterval(tick, characterTakes)
    },
    /** More of the same text has arrived; what was there may read differently now */
    grow(whole: string) {
      const typed = characters.length
      characters = [...whole]
      if (timer) return
      // all that was there is typed: go on from its end, not from where the clock would be by now
      started = steadyNow() - typed * characterTakes
      tick()
      timer = setInterval(tick, characterTakes)
    },
  }
}
