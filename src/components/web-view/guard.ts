/**
 * Outside pages need the origin of their host: without it they have neither cookies nor storage, and many stay blank.
 * Keeping it, a page on the app's own address would have the app's, and could read the user's session through `top`. An
 * outside page can lead there by a link, a redirect, a window or a frame of its own, out of our sight; only the browser
 * sees them all. It goes by what the app's web server says with every page: that it may not be framed, or that it has no
 * origin. So outside pages keep theirs only while that server says so wherever it has pages; otherwise none does.
 */
import { settings } from '@/settings'

const { apiHost, fileHost, imageHost, legacyHost, privacyPolicy, videoHost } = settings
const isOwn = (address: string) => new URL(address, location.href).origin === location.origin

async function isGuarded(address: string): Promise<boolean> {
  const { headers } = await fetch(address, { method: 'HEAD', cache: 'no-store', credentials: 'omit' })
  const policy = headers.get('Content-Security-Policy') ?? ''
  return /frame-ancestors 'none'/.test(policy) || (/\bsandbox\b/.test(policy) && !policy.includes('allow-same-origin'))
}

const places = ['/', `${apiHost}/services/`, fileHost, imageHost, legacyHost, privacyPolicy, videoHost].filter(isOwn)
let allGuarded = false

/** Whether the page at this address may keep the origin of its host. */
export async function mayKeepOrigin(address: string): Promise<boolean> {
  if (isOwn(address)) return false
  allGuarded ||= await Promise.all(places.map(isGuarded)).then(
    (guarded) => guarded.every(Boolean),
    () => false,
  )
  return allGuarded
}
