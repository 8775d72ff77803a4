/** Where the keyboard and the screen reader are while something lies over the page. */
import { pressBack } from './pageStack'

/** What lies over the page, the topmost last, and what can't be reached behind that one. */
const opened: HTMLElement[] = []
let behind: HTMLElement[] = []

/** A tap beside what is open may close it, and toasts are read aloud. */
const REACHED = '.van-overlay, .van-toast, .van-notify'

function keepFocusIn(): void {
  for (const element of behind) element.inert = false
  behind = []
  let at = opened.at(-1)
  // another page may come over what a page has open
  while (at?.parentElement && at !== document.body && !at.matches('.page-layer')) {
    for (const other of at.parentElement.children) {
      if (other === at || !(other instanceof HTMLElement) || other.inert || other.matches(REACHED)) continue
      other.inert = true
      behind.push(other)
    }
    at = at.parentElement
  }
}

function onKey(event: KeyboardEvent): void {
  if (event.key !== 'Escape' || opened.at(-1)?.closest('.page-layer:not(.top)')) return
  // Vant's dialogs hear it only while none of their buttons has the focus
  event.stopImmediatePropagation()
  pressBack()
}

/** Leads them into what opens, keeps them there, with Escape as the back key, and later leads them to where they are now. */
export function leadFocus(): { into: (element: HTMLElement) => void; back: () => void } {
  const before = document.activeElement
  let place: HTMLElement | undefined
  let closed = false
  const isInside = () => place?.contains(document.activeElement)
  return {
    into(element) {
      if (closed) return
      place = element
      // a field in it may have taken them already
      if (!isInside()) element.focus({ preventScroll: true })
      opened.push(element)
      keepFocusIn()
      document.addEventListener('keydown', onKey, true)
    },
    back() {
      const isLost = isInside() || document.activeElement === document.body
      if (place && !closed) opened.splice(opened.indexOf(place), 1)
      closed = true
      keepFocusIn()
      if (!opened.length) document.removeEventListener('keydown', onKey, true)
      if (isLost && before instanceof HTMLElement) before.focus({ preventScroll: true })
    },
  }
}
