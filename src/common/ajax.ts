/** The one client through which the app calls its back end. */
import { type Method, request as send } from '@/platform/http'
import { topPage } from '@/platform/pageStack'
import { getStorage } from '@/platform/storage'
import { showLoading, toast } from '@/platform/toast'
import { settings } from '@/settings'

/** A reply's body. Everything besides `code` and `msg` is the caller's. */
// biome-ignore lint/suspicious/noExplicitAny: each caller names the fields it reads
export type ApiResponse<Fields = any> = { code?: number | string; msg?: string } & Fields

export interface CallOptions {
  /** Covers the screen with "加载中" while the request runs */
  showLoading?: boolean
  /** Sends no token */
  noAuth?: boolean
  /** Code 401 is a reply like any other and doesn't end the session */
  skip401?: boolean
  /** The caller shows its own message for an error code */
  noToast?: boolean
  /** Works in the background: the user hears of no failure at all, not even by `attempt` */
  quiet?: boolean
}

const NO_REPLY = '网络异常，请稍后重试'
const BROKEN = '服务器开小差了'

/** The user has already been told of this failure, or isn't to be. */
class ToldError extends Error {}

/** Refusals of which the same holds. */
const toldReplies = new WeakSet<object>()

/** The one place that turns a call that failed into a sentence. Gives false, for a caller that asks for success. */
export function tellFailure(error: unknown): false {
  console.error(error)
  if (!(error instanceof ToldError)) toast(NO_REPLY)
  return false
}

let endSession: () => void = () => {}

/** Called when the back end says that the account was signed in elsewhere. */
export function onSessionEnd(end: () => void): void {
  endSession = end
}

/**
 * The one test of success: the main family answers 200, the service family 0 or no code at all. A record that is
 * refused comes without a code, too, but with `detail` in place of its fields.
 */
export function done(reply: { code?: number | string; detail?: unknown }): boolean {
  return typeof reply.detail !== 'string' && [undefined, null, '', 0, 200, '200'].includes(reply.code)
}

/** What a refusal tells the user: the back end's own words, where it has any. */
export const reasonOf = ({ msg, detail }: { msg?: string; detail?: unknown }): string =>
  msg || (typeof detail === 'string' && detail) || BROKEN

/**
 * The reply of a call that succeeded; nothing once the user has been told why it didn't:
 * `const reply = await attempt(saveResume(resume)); if (!reply) return`.
 */
export async function attempt<Reply extends { code?: number | string; msg?: string }>(
  call: Promise<Reply>,
): Promise<Reply | undefined> {
  try {
    const reply = await call
    if (done(reply)) return reply
    if (!toldReplies.has(reply)) toast(reasonOf(reply))
  } catch (error) {
    tellFailure(error)
  }
  return undefined
}

/** The sign-in page of a ship's network, for one, comes in place of every reply. */
const isWebPage = (body: unknown) => typeof body === 'string' && /^\s*<(!doctype|html)/i.test(body)

export function geturl(path: string): string {
  if (path.startsWith('http')) return path
  return path.startsWith('/services') ? `${settings.apiHost}${path}` : `${settings.apiHost}/revarad-api${path}`
}

const ownHosts = [settings.apiHost, settings.imageHost, settings.fileHost, settings.legacyHost].map(
  (address) => new URL(address).origin,
)

/** The user's token is for the app's own hosts, whatever address a caller or the back end gives. */
const isOwn = (address: string) => ownHosts.includes(new URL(address).origin)

async function request<Fields>(
  method: Method,
  address: string,
  data: unknown,
  { showLoading: masked, noAuth, skip401, noToast, quiet }: CallOptions,
): Promise<ApiResponse<Fields>> {
  // a value that the caller doesn't have yet
  if (/undefined|null/.test(address)) throw new Error(`incomplete address: ${address}`)

  const token = noAuth || !isOwn(address) ? undefined : String(getStorage('token'))
  const headers: Record<string, string> = { 'Content-Type': 'application/json' }
  if (token !== undefined) headers.Authorization = `Bearer ${token}`

  const unmask = masked ? showLoading('加载中') : undefined
  // a page that was left has nothing to say on the next one
  const asker = topPage()
  const silent = () => quiet || topPage() !== asker
  // some callers show the user what a failure says
  const noReply = (cause: unknown) => new (silent() ? ToldError : Error)(NO_REPLY, { cause })
  // what goes into the log names nobody: identity and phone numbers can stand in an address of the back end
  const logged = address.replace(/\d{11,}x?/gi, '…')
  const reply = await send({ method, url: address, headers, data })
    .catch((cause) => {
      throw noReply(cause)
    })
    .finally(unmask)
  if (reply.status >= 500) {
    if (!silent()) toast(BROKEN, { duration: 2000 })
    throw new ToldError(BROKEN, { cause: `${logged}: status ${reply.status}` })
  }
  if (isWebPage(reply.body)) throw noReply(`${logged}: a web page`)

  const body = reply.body as ApiResponse<Fields>
  const code = body?.code
  if (silent()) toldReplies.add(Object(body))
  if (String(code) === '401' && !skip401) {
    const current = getStorage('token')
    // a late reply for an earlier token says nothing about this session
    if (!current || token === current) endSession()
    // a guest has no session whose end would be told
    if (token) toldReplies.add(body)
  } else if ((code ? ![200, '200', 401, 1].includes(code) : body && !done(body)) && !noToast && !silent()) {
    toast(reasonOf(body))
    toldReplies.add(body)
  }
  return body
}

const sender =
  (method: Method) =>
  <Fields = unknown>(
    path: string,
    data?: unknown,
    options: CallOptions | boolean = {},
    ...[noAuth, skip401, noToast]: (boolean | undefined)[]
  ) => {
    const named = typeof options === 'object' ? options : { showLoading: options, noAuth, skip401, noToast }
    return request<Fields>(method, geturl(path), data, named)
  }

/** Features name the options that they want; the first four may also be given by their place, as flags. */
export const $http = {
  get: sender('GET'),
  post: sender('POST'),
  put: sender('PUT'),
  patch: sender('PATCH'),
  delete: sender('DELETE'),
}
