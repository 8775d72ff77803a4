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

  return (...given: Given) => {
    const press = () => {
      stop()
      if (!wasLong) pressed(...given)
      wasLong = true
    }
    return {
      onPointerdown({ clientX, clientY }: PointerEvent) {
        stop()
        wasLong = false
        from = { x: clientX, y: clientY }
        timer = setTimeout(press, LONG)
      },
      onPointermove({ clientX, clientY }: PointerEvent) {
        if (Math.hypot(clientX - from.x, clientY - from.y) > STILL) stop()
      },
      onPointerup: stop,
      onPointercancel: stop,
      // some browsers tell of a long press so; a mouse and a keyboard have no other way to it
      onContextmenu(event: Event) {
        event.preventDefault()
        press()
      },
      onClickCapture(event: Event) {
        if (!wasLong) return
        wasLong = false
        event.stopPropagation()
      },
    }
  }
}
