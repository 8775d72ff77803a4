import { ref } from 'vue'
import { pagePoint } from '@/platform/device'
import { canSwipeBack, pressBack } from '@/platform/pageStack'

const EDGE = 20
const FAR_ENOUGH = 90

/** Whether a touch that begins so far from the left edge belongs to the way back, not to what it touches. */
export const beginsSwipeBack = (left: number): boolean => left <= EDGE && canSwipeBack()

/** A swipe from the screen's left edge goes back, as the back key does. */
export function useSwipeBack() {
  const distance = ref(0)
  let start: { x: number; y: number } | undefined

  const end = () => {
    start = undefined
    distance.value = 0
  }
  return {
    distance,
    onTouchstart(event: TouchEvent) {
      const touch = event.touches[0]
      if (!touch || event.touches.length > 1) return end()
      const { left, top } = (event.currentTarget as HTMLElement).getBoundingClientRect()
      const { x, y } = pagePoint(touch)
      if (!beginsSwipeBack(x - pagePoint({ clientX: left, clientY: top }).x)) return end()
      start = { x, y }
    },
    onTouchmove(event: TouchEvent) {
      const touch = event.touches[0]
      if (!start || !touch) return
      const { x, y } = pagePoint(touch)
      const across = x - start.x
      // a scroll that began at the edge is no swipe
      if (distance.value === 0 && Math.abs(y - start.y) > Math.max(across, 10)) return end()
      distance.value = Math.max(0, across)
    },
    onTouchend() {
      const far = distance.value > FAR_ENOUGH
      end()
      if (far) pressBack()
    },
    onTouchcancel: end,
  }
}
