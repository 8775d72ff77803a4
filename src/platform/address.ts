/**
 * The browser's address bar follows the page on top, and its back button is the phone's back key.
 * Below the history entry of the present page lie a few that guard it: going back lands on one, which tells us of the
 * press without leaving the app. The next tap puts an entry on top again. Nothing is pushed without one, as browsers
 * skip such entries; where only those are left, we return to the page's own.
 * A phone's package needs none of that: it is told of the back key.
 */
import { watch } from 'vue'
import { packaged } from '@/settings'
import { openAddress, pressBack, topPage } from './pageStack'

const GUARDS = packaged ? 0 : 3

/** Entries are counted from the app's first; the state of each is its place. */
let place = 0
let placeOfPage = 0
let leaving = false
/** When the back key was last pressed: a page may leave a moment later */
let pressed = 0
/** On our way to the page's own entry, from those that a framed page has left */
let settling = false

/** The address that the app was opened with, without the hash sign; empty at its entry. */
export const givenAddress = (): string => location.hash.replace(/^#\/?$|^#/, '')

function showAddress(): void {
  const page = topPage()
  history.replaceState(place, '', `#${page?.address ?? '/'}`)
}

/**
 * Goes to where the user came from. Where there is nothing earlier, a browser stays, and so does the app. On a phone it
 * waits in the background.
 */
export function leaveApp(): void {
  if (packaged) {
    import('@capacitor/app').then(({ App }) => App.minimizeApp()).catch((error) => console.log('not left', error))
    return
  }
  leaving = true
  // by way of the first entry: where there is nothing earlier, the next press ends the app
  history.go(-(place || 1))
}

/** Milliseconds that the browser gets to tell of an entry */
const STEP = 100

/**
 * A page framed in the app adds an entry for each link followed in it. They outlive it, and on each the back key would do
 * nothing, without a word to us. So we go down until an entry tells of itself, which is a guard, and up to our own.
 */
export async function passFramedEntries(): Promise<void> {
  // who left the framed page by the back key has been through them
  if (packaged || Date.now() - pressed < 500 || settling || place !== placeOfPage) return
  settling = true
  for (let left = history.length; left && settling && place === placeOfPage; left--) {
    await new Promise((resolve) => setTimeout(resolve, STEP))
    if (settling && place === placeOfPage) history.back()
  }
}

/** At a tap: a press in Safari passes over all entries that were made without one, and would leave the app. */
function takeEntries(): void {
  if (place === placeOfPage && place >= 2 * GUARDS) return
  do history.pushState(++place, '')
  while (place < 2 * GUARDS)
  placeOfPage = place
}

export function followAddress(): void {
  if (packaged) import('@capacitor/app').then(({ App }) => App.addListener('backButton', () => pressBack()))
  // after a reload the guards already lie below
  place = history.state ?? 0
  watch(() => topPage()?.id, showAddress, { flush: 'sync', immediate: true })
  while (place < GUARDS) history.pushState(++place, '')
  placeOfPage = place
  if (!packaged) addEventListener('click', takeEntries, { capture: true })

  addEventListener('popstate', ({ state }) => {
    if (state === null) {
      // an address was typed, or a plain link followed: the page has its place there from now on
      placeOfPage = ++place
      settling = false
      openAddress(givenAddress())
    } else if (settling) {
      place = state
      settling = place !== placeOfPage
      if (settling) history.go(placeOfPage - place)
    } else if (leaving && (state > place || !state)) {
      // half way out, or our own way back to the page, still open when the user pressed again, has overtaken the way out
      place = state
      leaveApp()
    } else {
      const presses = place - state
      place = state
      leaving = false
      if (presses > 0) pressed = Date.now()
      for (let press = 0; press < presses && !leaving; press++) pressBack()
      // one that comes on our way is lost, so we go only where the next press could leave the app
      if (!leaving && place <= GUARDS && place !== placeOfPage) history.go(placeOfPage - place)
    }
    showAddress()
  })
}
