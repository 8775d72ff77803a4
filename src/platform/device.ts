import { showImagePreview } from 'vant'
import { takeBackPress } from './pageStack'

export interface SystemInfo {
  system: 'ios' | 'android' | 'other'
  screenHeight: number
  /** Height of the strip below the safe area, in pixels */
  safeAreaBottom: number
}

export function systemInfo(): SystemInfo {
  const agent = navigator.userAgent
  // an iPad calls itself a Mac, but Macs have no touch screen
  const apple = /iPhone|iPad|iPod/.test(agent) || (agent.includes('Macintosh') && navigator.maxTouchPoints > 1)
  const probe = document.createElement('div')
  probe.style.cssText = 'position: fixed; height: env(safe-area-inset-bottom, 0px)'
  document.body.append(probe)
  const safeAreaBottom = probe.offsetHeight
  probe.remove()
  return {
    system: apple ? 'ios' : /Android/.test(agent) ? 'android' : 'other',
    screenHeight: innerHeight,
    safeAreaBottom,
  }
}

/** "none" without a network; "unknown" where the phone can't name its kind. */
export async function networkType(): Promise<string> {
  if (!navigator.onLine) return 'none'
  const connection = (navigator as { connection?: { type?: string; effectiveType?: string } }).connection
  return connection?.type ?? connection?.effectiveType ?? 'unknown'
}

export const copyToClipboard = (text: string): Promise<void> => navigator.clipboard.writeText(text)

/** Opens the phone's dial pad with the number. False where the phone doesn't let the app do so. */
export async function dial(number: string): Promise<boolean> {
  location.href = `tel:${number}`
  return true
}

/** Opens a web page outside the app, in the phone's own browser. */
export function openBrowser(address: string): void {
  if (/^https?:/i.test(address)) window.open(address, '_blank', 'noopener')
}

/** Shows pictures full screen, to be swiped through and enlarged. */
export function showPictures(addresses: string[], first = 0): void {
  const preview = showImagePreview({
    images: addresses,
    startPosition: first,
    closeOnPopstate: false,
    onClose: () => withdraw(),
  })
  const withdraw = takeBackPress(() => preview?.close())
}

let tellStarted = () => {}
/** Settles when the splash screen has gone: what the first page doesn't need waits for that. */
export const started = new Promise<void>((resolve) => {
  tellStarted = resolve
  if (!document.getElementById('splash')) resolve()
})

/** The splash screen stands until it is closed; closing it again does nothing. */
export function closeSplash(): void {
  document.getElementById('splash')?.remove()
  tellStarted()
}

/** Whether the soft keyboard makes the page smaller instead of covering it. */
export function setKeyboardResizes(resizes: boolean): void {
  const viewport = document.querySelector<HTMLMetaElement>('meta[name=viewport]')
  if (!viewport) return
  const rest = viewport.content.replace(/, interactive-widget=.*/, '')
  viewport.content = resizes ? `${rest}, interactive-widget=resizes-content` : rest
}

/** Landscape pages turn the frame; the shell of a phone turns its screen. */
export function setLandscape(landscape: boolean): void {
  document.documentElement.classList.toggle('landscape', landscape)
}

/** Where a touch is in the page's own directions: on a phone held upright landscape pages stand turned by a quarter. */
export function pagePoint({ clientX, clientY }: { clientX: number; clientY: number }): { x: number; y: number } {
  const { a, b, c, d } = new DOMMatrixReadOnly(getComputedStyle(document.body).transform)
  return { x: clientX * a + clientY * b, y: clientX * c + clientY * d }
}

let theme = ''

/** The theme class of the page on top, for what lies over all pages, and for Vant, whose colours are set there. */
export function setTheme(themeClass: string): void {
  if (theme) document.documentElement.classList.remove(theme)
  if (themeClass) document.documentElement.classList.add(themeClass)
  theme = themeClass
}

/** On a computer the mouse takes the place of the finger, for swipes as well as taps. */
export function useMouseAsTouch(): void {
  if (!('ontouchstart' in window)) void import('@vant/touch-emulator')
}

const CONTROLS = ['checkbox', 'radio', 'switch', 'button', 'tab'].map((role) => `div[role=${role}]`).join()

/** Vant's controls hear only taps. Enter and the space bar press them too, and arrows change the tab. */
export function useKeysAsTaps(): void {
  document.addEventListener('keydown', (event) => {
    const focused = event.target as HTMLElement
    if (!focused.matches(CONTROLS)) return
    const neighbours: Record<string, Element | null> = {
      ArrowLeft: focused.previousElementSibling,
      ArrowRight: focused.nextElementSibling,
    }
    const tab = focused.role === 'tab' && neighbours[event.key]
    const pressed = [' ', 'Enter'].includes(event.key) ? focused : tab
    if (!(pressed instanceof HTMLElement) || !pressed.matches(CONTROLS)) return
    event.preventDefault()
    pressed.focus()
    pressed.click()
  })
}

/** Shows the user the first field that holds an error, and puts the cursor there. */
export function focusFirstError(): void {
  const fields = [...document.querySelectorAll<HTMLElement>('[aria-invalid=true]')]
  fields.find((field) => field.checkVisibility({ visibilityProperty: true }))?.focus()
}

/** Starts the app anew, at the page on top. */
export const restartApp = (): void => location.reload()
