/** The token is the session: whatever is under way in its user's name ends with it. */
import { getStorage, removeStorage, setStorage } from '@/platform/storage'

let session = new AbortController()

/**
 * `const ended = untilSessionEnd()` before an `await`, `ended.aborted` after it: the phone may be another user's by then.
 * What a guest has begun goes on when he signs in.
 */
export const untilSessionEnd = (): AbortSignal => session.signal

/** Without one there is no session any more. */
export function setToken(token = ''): void {
  const former = session
  const hadToken = getStorage('token') !== ''
  session = new AbortController()
  if (token) setStorage('token', token)
  else removeStorage('token')
  if (hadToken) former.abort()
}
