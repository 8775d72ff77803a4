// A service worker: answers for the app's own files from the copy that src/platform/offlineCopy.ts keeps.
// Everything else, the back end above all, it leaves alone.
const PATIENCE = 3000

self.oninstall = () => self.skipWaiting()
self.onactivate = (event) => event.waitUntil(self.clients.claim())

self.onfetch = (event) => {
  const { origin, pathname } = new URL(event.request.url)
  if (origin === self.location.origin && /^\/(assets\/.*|static\/.*)?$/.test(pathname)) {
    event.respondWith(answer(event.request))
  }
}

async function answer(request) {
  const copy = await caches.match(request, { ignoreVary: true })
  if (!copy) return fetch(request)
  // a file there never changes: its name goes with its content
  if (request.url.includes('/assets/')) return copy
  // the rest comes newer, where the network is quick enough to bring it
  const late = new Promise((resolve) => setTimeout(resolve, PATIENCE, copy))
  return Promise.race([fetch(request).catch(() => copy), late])
}
