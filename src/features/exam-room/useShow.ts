import { onScopeDispose, ref } from 'vue'

/** Plays from 0 to 100, a step at a time, and says when it is over. */
export function useShow(milliseconds: number, ended: () => void = () => {}) {
  const percent = ref(0)
  let timer: ReturnType<typeof setInterval> | undefined
  const stop = () => clearInterval(timer)
  onScopeDispose(stop)

  function start() {
    stop()
    percent.value = 0
    timer = setInterval(() => {
      percent.value++
      if (percent.value < 100) return
      stop()
      ended()
    }, milliseconds)
  }
  return { percent, start }
}
