import { computed, onScopeDispose, ref } from 'vue'

/** Runs towards an end time, so that a locked phone gives no time away. It can rest, and ends once. */
export function useExamClock(ended: () => void) {
  const total = ref(0)
  /** Milliseconds */
  const rest = ref(0)
  const running = ref(false)
  let end = 0
  let timer: ReturnType<typeof setInterval> | undefined

  function measure() {
    if (running.value) rest.value = Math.max(0, end - Date.now())
  }
  function pause() {
    measure()
    clearInterval(timer)
    running.value = false
  }
  function tick() {
    measure()
    if (rest.value || !running.value) return
    pause()
    ended()
  }
  function goOn() {
    if (running.value) return
    end = Date.now() + rest.value
    running.value = true
    timer = setInterval(tick, 250)
    tick()
  }
  onScopeDispose(pause)

  const left = computed(() => Math.ceil(rest.value / 1000))
  return {
    /** Seconds */
    left,
    used: computed(() => total.value - left.value),
    running,
    /** `of`: the whole time, where a part of it was used before. Without any left the clock ends at once. */
    start(seconds: number, { of = seconds, paused = false } = {}) {
      pause()
      total.value = of
      rest.value = Math.max(0, seconds) * 1000
      if (!paused) goOn()
    },
    pause,
    goOn,
  }
}
