import { computed, onScopeDispose, ref } from 'vue'
import { steadyNow } from '@/platform/clock'

/**
 * Counts whole seconds down to an end time, so that a sleeping phone loses none: until a code may be sent again, or
 * through an exam, where it can rest. `ended` is called once, also when there was nothing left at the start.
 */
export function useCountdown(ended: () => void = () => {}) {
  const total = ref(0)
  /** Milliseconds */
  const rest = ref(0)
  const running = ref(false)
  let end = 0
  let timer: ReturnType<typeof setInterval> | undefined

  const measure = () => {
    if (running.value) rest.value = Math.max(0, end - steadyNow())
  }
  const stop = () => {
    measure()
    clearInterval(timer)
    running.value = false
  }
  const tick = () => {
    measure()
    if (rest.value || !running.value) return
    stop()
    ended()
  }
  const run = () => {
    if (running.value) return
    end = steadyNow() + rest.value
    running.value = true
    timer = setInterval(tick, 250)
    tick()
  }
  onScopeDispose(stop)

  const left = computed(() => Math.ceil(rest.value / 1000))
  return {
    /** Seconds left; 0 when it has ended or never begun */
    left,
    /** Seconds since the start, without the pauses */
    used: computed(() => total.value - left.value),
    running,
    /** `of`: the whole time, where a part of it was used before */
    start(seconds: number, { of = seconds, paused = false } = {}) {
      stop()
      total.value = Math.max(0, of)
      rest.value = Math.max(0, seconds) * 1000
      if (!paused) run()
    },
    pause: stop,
    goOn: run,
  }
}
