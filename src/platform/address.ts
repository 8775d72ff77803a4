/**
 * The browser's address bar follows the page on top, and its back button is the phone's back key.
 * The history holds a guard entry and, above it, the present page: going back lands on the guard,
 * which tells us of the press without leaving the app.
 */
import { watch } from 'vue'
import { addressOf, openAddress, pressBack, topPage } from './pageStack'

/** The address that the app was opened with, without the hash sign; empty at its entry. */
export const givenAddress = (): string => location.hash.replace(/^#\/?$|^#/, '')

let onGuard = false
let leaving = false

function showAddress(): void {
  const page = topPage()
  const address = `#${page ? addressOf(page) : '/'}`
  if (onGuard) history.pushState('page', '', address)
  else history.replaceState('page', '', address)
  onGuard = false
}

/** Goes to where the user came from. Where there is nothing earlier, a browser stays, and so does the app. */
export function leaveApp(): void {
  leaving = true
  history.back()
}

export function followAddress(): void {
  // after a reload the guard already lies below
  onGuard = history.state !== 'page'
  if (onGuard) history.replaceState('guard', '')
  watch(() => topPage()?.id, showAddress, { flush: 'sync', immediate: true })

  let typed: string | undefined
  addEventListener('popstate', ({ state }) => {
    onGuard = state === 'guard'
    if (typed !== undefined) {
      const address = typed
      typed = undefined
      openAddress(address)
      showAddress()
    } else if (onGuard) {
      leaving = false
      pressBack()
      if (onGuard && !leaving) showAddress()
    } else if (state === null) {
      // an address was typed, or a plain link followed: take its entry out of the history, then open it
      typed = givenAddress()
      history.back()
    }
  })
}
