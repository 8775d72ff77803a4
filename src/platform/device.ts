import { packaged } from '@/settings'

interface SystemInfo {
  system: 'ios' | 'android' | 'other'
  appVersion: string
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
    appVersion: import.meta.env.VITE_APP_VERSION,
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

/** The phone has a network again. */
export const onNetwork = (back: () => unknown): void => addEventListener('online', back)

export async function copyToClipboard(text: string): Promise<void> {
  // Android's web view doesn't let a page write there
  if (packaged) await (await import('@capacitor/clipboard')).Clipboard.write({ string: text })
  else await navigator.clipboard.writeText(text)
}

/** An iPhone opens no address that holds Chinese letters or blanks as they are. */
const encoded = (address: string) => ({ url: new URL(address).href })

/** Leaves an address to whatever app of the phone is there for it. */
const openOutside = async (url: string) => (await import('@capacitor/app-launcher')).AppLauncher.openUrl(encoded(url))

/** Gives whether the user lets the app call. */
async function callFromPackage(number: string): Promise<boolean> {
  if (systemInfo().system === 'ios') {
    await openOutside(`tel:${number}`)
    return true
  }
  const { androidPhone } = await import('./androidPhone')
  const { calls } = await androidPhone.requestPermissions({ permissions: ['calls'] })
  if (calls !== 'granted') return false
  await androidPhone.call({ number })
  return true
}

/** Calls a number; a browser opens the phone's dial pad with it. False where the user doesn't let the app call. */
export async function dial(given: string): Promise<boolean> {
  // numbers come from other users: a code such as *21*…# would change how the phone is set
  const number = given.replace(/[^\d+,;]/g, '')
  if (!packaged) {
    location.href = `tel:${number}`
    return true
  }
  return callFromPackage(number).catch((error) => {
    // the phone tells its user by itself why it doesn't call
    console.log('not called', error)
    return true
  })
}

/** Opens a web page outside the app, in the phone's own browser or the app that the page belongs to. */
export function openBrowser(address: string): void {
  if (!/^https?:/i.test(address)) return
  if (packaged) openOutside(address).catch((error) => console.log('not opened', address, error))
  else window.open(address, '_blank', 'noopener')
}

/**
 * A package has the system's own view for outside pages: they keep their cookies there, and can't reach the app. False
 * where there is none.
 */
export function openSystemView(url: string): boolean {
  if (!packaged || !/^https?:/i.test(url)) return false
  import('@capacitor/browser')
    .then(({ Browser }) => Browser.open(encoded(url)))
    .catch((error) => console.log('not opened', url, error))
  return true
}

/** Opens the app's page in the phone's settings; a browser has none. */
export async function openAppSettings(): Promise<void> {
  if (!packaged) return
  if (systemInfo().system === 'ios') await openOutside('app-settings:')
  else await (await import('./androidPhone')).androidPhone.openSettings()
}

let tellStarted = () => {}
/** Settles when the splash screen has gone: what the first page doesn't need waits for that. */
export const started = new Promise<void>((resolve) => {
  tellStarted = resolve
  if (!document.getElementById('splash')) resolve()
})

/** The splash screen stands until it is closed; closing it again does nothing. */
export function closeSplash(): void {
  const splash = document.getElementById('splash')
  if (packaged && splash) import('@capacitor/splash-screen').then(({ SplashScreen }) => SplashScreen.hide())
  splash?.remove()
  tellStarted()
}

/** The back end gives some addresses with plain HTTP, which a page that has come by HTTPS may not load from. */
export function upgradeAddresses(): void {
  if (location.protocol === 'http:') return
  const rule = { httpEquiv: 'Content-Security-Policy', content: 'upgrade-insecure-requests' }
  document.head.append(Object.assign(document.createElement('meta'), rule))
}

/** Settles when the screen shows what has been changed so far: work that would hold it up comes behind. */
export const drawn = () =>
  new Promise<void>((resolve) => {
    requestAnimationFrame(() => setTimeout(resolve))
    // out of sight nothing is drawn
    setTimeout(resolve, 200)
  })

/** For what the user will need in a moment, but doesn't wait for. */
export function whenIdle(work: () => unknown): void {
  // iPhones don't tell
  if ('requestIdleCallback' in window) requestIdleCallback(work)
  else setTimeout(work, 500)
}

/** Whether the soft keyboard makes the page smaller instead of covering it. */
export function setKeyboardResizes(resizes: boolean): void {
  const viewport = document.querySelector<HTMLMetaElement>('meta[name=viewport]')
  if (!viewport) return
  const rest = viewport.content.replace(/, interactive-widget=.*/, '')
  viewport.content = resizes ? `${rest}, interactive-widget=resizes-content` : rest
}

/** Full screen, a phone's browser can turn the screen itself, also where the user has locked it. */
async function takeScreen(): Promise<void> {
  await document.documentElement.requestFullscreen({ navigationUI: 'hide' })
  await (screen.orientation as { lock?: (to: string) => Promise<void> }).lock?.('landscape-primary')
}

/**
 * A package turns the screen for a landscape page, however the phone is held, and upright again after it: the phone still
 * lies as that page was used.
 */
async function holdScreen(landscape: boolean): Promise<void> {
  const [{ ScreenOrientation }, { StatusBar }] = await Promise.all([
    import('@capacitor/screen-orientation'),
    import('@capacitor/status-bar'),
  ])
  await ScreenOrientation.lock({ orientation: landscape ? 'landscape' : 'portrait' })
  await (landscape ? StatusBar.hide() : StatusBar.show())
}

/** Until the first landscape page the app turns with the phone. */
let held = false

/** Landscape pages turn the frame, and have a phone's whole screen where its browser gives it. */
export function setLandscape(landscape: boolean): void {
  const turned = document.documentElement.classList.toggle('landscape', landscape)
  if (packaged) {
    if (held !== landscape) holdScreen(landscape).catch((error) => console.log('screen not turned', error))
    held = landscape
  } else if (turned) {
    const isPhone = matchMedia('(pointer: coarse)').matches
    if (isPhone && !document.fullscreenElement) takeScreen().catch((error) => console.log('full screen', error))
  } else if (document.fullscreenElement) document.exitFullscreen()
}

/** Where a touch is in the page's own directions: on a phone held upright landscape pages stand turned by a quarter. */
export function pagePoint({ clientX, clientY }: { clientX: number; clientY: number }): { x: number; y: number } {
  const { a, b, c, d } = new DOMMatrixReadOnly(getComputedStyle(document.body).transform)
  return { x: clientX * a + clientY * b, y: clientX * c + clientY * d }
}

/** The phone's strip above the page takes the colour of the page's bar, and signs that can be read on it. */
async function dressStatusBar(): Promise<void> {
  const color = getComputedStyle(document.documentElement).getPropertyValue('--card').trim()
  document.querySelector<HTMLMetaElement>('meta[name=theme-color]')?.setAttribute('content', color)
  if (!packaged) return
  const { StatusBar, Style } = await import('@capacitor/status-bar')
  const isDark = Number.parseInt(color.slice(1, 3), 16) < 128
  await StatusBar.setStyle({ style: isDark ? Style.Dark : Style.Light })
  // an iPhone's strip lies over the page
  if (systemInfo().system !== 'ios') await StatusBar.setBackgroundColor({ color })
}

let look: string[] = []

/** The classes of theme and text size of the page on top, for what lies over all pages, and for Vant's colours. */
export function setLook(...classes: string[]): void {
  const { classList } = document.documentElement
  classList.remove(...look)
  look = classes.filter(Boolean)
  classList.add(...look)
  dressStatusBar().catch((error) => console.log('status bar', error))
}

/** How much larger than usual the user has set texts on the phone itself. */
export function phoneTextScale(): number {
  const probe = document.createElement('div')
  // where a system or browser doesn't know one of them, it stays at 16 px
  probe.style.cssText = 'position: absolute; font-size: medium; width: calc(16px * env(preferred-text-scale, 1))'
  document.body.append(probe)
  const { fontSize } = getComputedStyle(probe)
  const sizes = [Number.parseFloat(fontSize) / 16, probe.offsetWidth / 16]
  if (systemInfo().system === 'ios') {
    probe.style.font = '-apple-system-body'
    sizes.push(Number.parseFloat(getComputedStyle(probe).fontSize) / 17)
  }
  probe.remove()
  return Math.max(...sizes)
}

/** How much larger than usual every text is drawn. */
export function setTextScale(scale: number): void {
  document.documentElement.style.setProperty('--user-scale', String(scale))
}

/** The user has asked the phone for less that moves by itself. */
export const wantsStillness = (): boolean => matchMedia('(prefers-reduced-motion: reduce)').matches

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
  const isSeen = (field: Element) => field.getClientRects().length && getComputedStyle(field).visibility === 'visible'
  fields.find(isSeen)?.focus()
}

/** Starts the app anew, at the page on top. */
export const restartApp = (): void => location.reload()
