import { computed, onScopeDispose, ref } from 'vue'

/** Counts whole seconds down to an end time, so that a sleeping phone loses none. */
export function useCountdown(ended: () => void = () => {}) {
  const now = ref(0)
  const end = ref(0)
  let timer: ReturnType<typeof setInterval> | undefined

  const stop = () => {
    clearInterval(timer)
    timer = undefined
  }
  const tick = () => {
    now.value = Date.now()
    if (!timer || now.value < end.value) return
    stop()
    ended()
  }
  onScopeDispose(stop)

  return {
    /** Seconds left; 0 when none runs */
    left: computed(() => Math.max(0, Math.ceil((end.value - now.value) / 1000))),
    start(seconds: number) {
      stop()
      now.value = Date.now()
      end.value = now.value + seconds * 1000
      timer = setInterval(tick, 250)
      tick()
    },
    stop,
  }
}
