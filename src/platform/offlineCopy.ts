import { packaged } from '@/settings'

/**
 * A phone has the app's files. A browser is given a copy, so that the app also starts there, and opens every page,
 * without a network. The worker comes from the build, see build/offlineWorker.js.
 */
export async function keepOfflineCopy(): Promise<void> {
  if (!import.meta.env.DEV && !packaged) await navigator.serviceWorker?.register('/offline.js')
}
