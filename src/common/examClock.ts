import { computed, onScopeDispose, ref } from 'vue'

/** Seconds as hours, minutes and seconds: "01:02:05". What is no time at all reads as zero. */
export function clockText(seconds: unknown): string {
  const whole = Math.max(0, Math.floor(Number(seconds))) || 0
  return [whole / 3600, (whole / 60) % 60, whole % 60]
    .map((part) => String(Math.floor(part)).padStart(2, '0'))
    .join(':')
}

/** Runs towards an end time, so that a locked phone gives no time away. It can be stopped, and ends once. */
export function useExamClock(ended: () => void) {
  /** Milliseconds left when the clock was last looked at */
  const rest = ref(0)
  const running = ref(false)
  let end = 0
  let most = 0
  let timer: ReturnType<typeof setInterval> | undefined

  function stop() {
    clearInterval(timer)
    running.value = false
  }
  function look() {
    if (!running.value) return
    rest.value = Math.max(0, end - Date.now())
    if (rest.value) return
    stop()
    ended()
  }
  onScopeDispose(stop)

  /** Whole seconds */
  const left = computed(() => Math.ceil(rest.value / 1000))
  return {
    left,
    running,
    /** The second that runs still counts: zero is never shown while there is time */
    text: computed(() => clockText(Math.min(most, left.value + 1))),
    /** Sets the clock, which stands still until it is told to go. */
    set(seconds: number) {
      stop()
      most = seconds
      rest.value = Math.max(0, seconds * 1000)
    },
    /** Without any time left it ends at once. */
    go() {
      if (running.value) return
      end = Date.now() + rest.value
      running.value = true
      timer = setInterval(look, 250)
      look()
    },
    pause() {
      look()
      stop()
    },
  }
}

export type ExamClock = ReturnType<typeof useExamClock>
