/**
 * A phone has the app's files. A browser is given a copy, so that the app also starts there, and opens every page,
 * without a network. The build makes the list and the worker, see build/offlineCopy.ts.
 */
export async function keepOfflineCopy(): Promise<void> {
  if (import.meta.env.DEV || !navigator.serviceWorker) return
  const { version, files }: { version: string; files: string[] } = await (await fetch('/files.json')).json()
  if (!(await caches.match('/', { cacheName: version }))) {
    const copy = await caches.open(version)
    await copy.addAll(files) // all of them or none
    for (const name of await caches.keys()) if (name !== version) await caches.delete(name)
  }
  await navigator.serviceWorker.register('/offline.js')
}
