/** What belongs to the running app as a whole: its events and its shared data. */
import { packaged } from '@/settings'
import { systemInfo } from './device'

/** Shared by all pages for as long as the app runs. Empty at start. */
export const globalData: Record<string, unknown> = {}

type Listener = () => void
const listeners = new Map<string, Set<Listener>>()

/** Listens to an app-wide event. Gives the way to stop listening. */
export function on(event: string, listener: Listener): () => void {
  const known = listeners.get(event) ?? new Set()
  // of several pages that listen by the same function each stops for itself
  const own = () => listener()
  listeners.set(event, known.add(own))
  return () => known.delete(own)
}

export function emit(event: string): void {
  for (const listener of [...(listeners.get(event) ?? [])]) listener()
}

/** Removes every listener of an event. */
export const off = (event: string): boolean => listeners.delete(event)

/** The app comes to the foreground or goes to the background. */
export function onForeground(changed: (inForeground: boolean) => void): void {
  if (packaged) return void listenToPhone(changed)
  document.addEventListener('visibilitychange', () => changed(!document.hidden))
}

/** Settles when the user sees the app. */
export async function untilShown(): Promise<void> {
  while (document.hidden)
    await new Promise((resolve) => document.addEventListener('visibilitychange', resolve, { once: true }))
}

/** Settles when the user has seen the app for so many milliseconds without a break. */
export async function untilShownFor(time: number): Promise<void> {
  let stays = false
  while (!stays) {
    await untilShown()
    stays = await new Promise((resolve) => {
      document.addEventListener('visibilitychange', () => resolve(false), { once: true })
      setTimeout(() => resolve(true), time)
    })
  }
}

/** A question of the phone, as for the microphone, lies over the app without sending it to the background. */
async function listenToPhone(changed: (inForeground: boolean) => void): Promise<void> {
  const { App } = await import('@capacitor/app')
  if (systemInfo().system === 'ios') {
    // an iPhone's app is inactive under a question, but not paused
    App.addListener('pause', () => changed(false))
    App.addListener('resume', () => changed(true))
    return
  }
  let shown = true
  App.addListener('appStateChange', ({ isActive }) => {
    // Android tells the end of a question, too
    if (isActive !== shown) changed(isActive)
    shown = isActive
  })
}
