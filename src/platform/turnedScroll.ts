/**
 * On a phone held upright a landscape page stands turned by a quarter. Browsers don't scroll turned boxes by touch, so
 * it is done here: the box follows the finger, and runs on when it is let go.
 */
import { pagePoint } from './device'

const MOVES_FROM_PX = 8
const FRICTION_PER_MS = 0.003
const RESTS_BELOW_PX_PER_MS = 0.02

type Axis = 'x' | 'y'

const sides = {
  x: { overflow: 'overflowX', position: 'scrollLeft', whole: 'scrollWidth', seen: 'clientWidth' },
  y: { overflow: 'overflowY', position: 'scrollTop', whole: 'scrollHeight', seen: 'clientHeight' },
} as const

function findBox(touched: Element, axis: Axis): Element | undefined {
  const { overflow, whole, seen } = sides[axis]
  for (let box: Element | null = touched; box; box = box.parentElement) {
    if (box[whole] > box[seen] && /auto|scroll/.test(getComputedStyle(box)[overflow])) return box
  }
  return undefined
}

const isTurned = () => new DOMMatrixReadOnly(getComputedStyle(document.body).transform).b !== 0

export function scrollTurnedPages(): void {
  let finger: { x: number; y: number; time: number } | undefined
  let scrolled: { box?: Element; axis: Axis } | undefined
  let speed = 0
  let running = 0

  const move = (distance: number) => {
    if (scrolled?.box) scrolled.box[sides[scrolled.axis].position] -= distance
  }
  const runOn = (last: number) => {
    running = requestAnimationFrame((now) => {
      move(speed * (now - last))
      speed *= Math.exp(-FRICTION_PER_MS * (now - last))
      if (Math.abs(speed) > RESTS_BELOW_PX_PER_MS) runOn(now)
    })
  }

  document.addEventListener('touchstart', ({ touches, timeStamp }) => {
    cancelAnimationFrame(running)
    scrolled = undefined
    speed = 0
    const [touch] = touches
    finger = touch && touches.length === 1 && isTurned() ? { ...pagePoint(touch), time: timeStamp } : undefined
  })
  document.addEventListener('touchmove', ({ touches, timeStamp }) => {
    const [touch] = touches
    if (!finger || !touch) return
    const { x, y } = pagePoint(touch)
    const moved = { x: x - finger.x, y: y - finger.y }
    if (!scrolled) {
      if (Math.max(Math.abs(moved.x), Math.abs(moved.y)) < MOVES_FROM_PX) return
      const axis = Math.abs(moved.x) > Math.abs(moved.y) ? 'x' : 'y'
      scrolled = { axis, box: findBox(touch.target as Element, axis) }
    }
    const distance = moved[scrolled.axis]
    move(distance)
    speed = (speed + distance / Math.max(1, timeStamp - finger.time)) / 2
    finger = { x, y, time: timeStamp }
  })
  document.addEventListener('touchend', ({ timeStamp }) => {
    // a finger that had come to rest means to stay there
    if (finger && scrolled && timeStamp - finger.time < 50) runOn(timeStamp)
    finger = undefined
  })
}
