// A service worker: gives the browser the app's own files from a copy, so that the app starts at once and opens every
// page, whatever the network does. Everything else, the back end above all, it leaves alone.
// The browser looks for a newer worker behind each start. That one fetches what has changed, for the next start.

/** The SHA-256 of every file of this build, by its path: written above by build/offlineCopy.ts */
const { files } = self
const LIST = '/files'

const open = () => caches.open('app')
const place = (path) => `${path}?${files[path]}`

self.oninstall = (event) => event.waitUntil(fill().then(() => self.skipWaiting()))
self.onactivate = (event) => event.waitUntil(tidy().then(() => self.clients.claim()))
self.onfetch = (event) => {
  const { origin, pathname } = new URL(event.request.url)
  if (origin === self.location.origin && (files[pathname] || pathname.startsWith('/assets/'))) {
    event.respondWith(answer(event.request, pathname))
  }
}

async function answer(request, path) {
  const copy = await open()
  const own = await copy.match(place(path), { ignoreVary: true })
  // a page that was open before an update goes on with its own files
  return own ?? (await copy.match(path, { ignoreSearch: true, ignoreVary: true })) ?? fetch(request)
}

async function fill() {
  const copy = await open()
  const kept = new Set((await copy.keys()).map(({ url }) => url.slice(self.location.origin.length)))
  const missing = Object.keys(files).filter((path) => !kept.has(place(path)))
  // a few at a time leave room for what the user is waiting for; where the line is cut, the next start goes on from there
  const line = async () => {
    for (let path = missing.pop(); path; path = missing.pop()) await take(copy, path)
  }
  await Promise.all([line(), line(), line(), line()])
}

/** Keeps a file only as the build made it: a gateway may send a page of its own in its place. */
async function take(copy, path) {
  for (const cache of ['default', 'reload']) {
    const reply = await fetch(path, { cache })
    const content = await reply.arrayBuffer()
    if ((await sha256(content)) === files[path]) {
      return copy.put(place(path), new Response(content, { headers: reply.headers }))
    }
  }
  throw new Error(`${path}: not the file of this build`)
}

async function sha256(content) {
  const sum = new Uint8Array(await crypto.subtle.digest('SHA-256', content))
  return Array.from(sum, (byte) => byte.toString(16).padStart(2, '0')).join('')
}

/** Drops what neither this build needs nor the one before, of which pages may still be open. */
async function tidy() {
  const copy = await open()
  const before = (await (await copy.match(LIST))?.json()) ?? {}
  for (const request of await copy.keys()) {
    const { pathname, search } = new URL(request.url)
    if (![files[pathname], before[pathname]].includes(search.slice(1))) await copy.delete(request)
  }
  await copy.put(LIST, Response.json(files))
}
