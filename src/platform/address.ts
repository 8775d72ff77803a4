/**
 * The browser's address bar follows the page on top, and its back button is the phone's back key.
 * The history holds a few guard entries and, above them, the present page: going back lands on a guard, which tells
 * us of the press without leaving the app. Several, as a quick second press comes before the first is dealt with.
 */
import { watch } from 'vue'
import { addressOf, openAddress, pressBack, topPage } from './pageStack'

/** The place of the present page; the guards stand on the places below it. Each entry's state is its place. */
const PAGE = 3

/** The address that the app was opened with, without the hash sign; empty at its entry. */
export const givenAddress = (): string => location.hash.replace(/^#\/?$|^#/, '')

let place = 0
let leaving = false

function showAddress(): void {
  const page = topPage()
  const address = `#${page ? addressOf(page) : '/'}`
  if (place === PAGE) history.replaceState(PAGE, '', address)
  while (place < PAGE) history.pushState(++place, '', address)
}

/** Goes to where the user came from. Where there is nothing earlier, a browser stays, and so does the app. */
export function leaveApp(): void {
  leaving = true
  history.go(-place - 1)
}

export function followAddress(): void {
  // after a reload the guards already lie below
  if (history.state === PAGE) place = PAGE
  else history.replaceState(place, '')
  watch(() => topPage()?.id, showAddress, { flush: 'sync', immediate: true })

  let typed: string | undefined
  addEventListener('popstate', ({ state }) => {
    if (state === null) {
      // an address was typed, or a plain link followed: take its entry out of the history, then open it
      typed = givenAddress()
      history.back()
      return
    }
    const presses = place - state
    place = state
    if (typed !== undefined) {
      openAddress(typed)
      typed = undefined
    } else {
      leaving = false
      for (let press = 0; press < presses && !leaving; press++) pressBack()
    }
    if (!leaving) showAddress()
  })
}
