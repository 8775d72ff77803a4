import { onScopeDispose } from 'vue'

const LONG = 500
const STILL = 10

/** Listeners for a control that also does something else when the finger rests on it; the tap after that is dropped. */
export function useLongPress<Given extends unknown[]>(pressed: (...given: Given) => void) {
  let timer: ReturnType<typeof setTimeout> | undefined
  let from = { x: 0, y: 0 }
  let wasLong = false
  const stop = () => clearTimeout(timer)
  onScopeDispose(stop)

  return (...given: Given) => ({
    onPointerdown({ clientX, clientY }: PointerEvent) {
      stop()
      wasLong = false
      from = { x: clientX, y: clientY }
      timer = setTimeout(() => {
        wasLong = true
        pressed(...given)
      }, LONG)
    },
    onPointermove({ clientX, clientY }: PointerEvent) {
      if (Math.hypot(clientX - from.x, clientY - from.y) > STILL) stop()
    },
    onPointerup: stop,
    onPointercancel: stop,
    // the browser's own menu of a long press
    onContextmenu: (event: Event) => event.preventDefault(),
    onClickCapture(event: Event) {
      if (!wasLong) return
      wasLong = false
      event.stopPropagation()
    },
  })
}
