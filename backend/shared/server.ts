/** What every file of the sample back end stands on: calls in, replies out. */
import type { IncomingMessage, ServerResponse } from 'node:http'
import { type Account, accountOf } from './accounts.ts'
import { answerOnce } from './repeats.ts'
import type { routeTable } from './routes.ts'

export interface Call {
  /** The parts of the path that the route leaves open */
  params: Record<string, string>
  query: Record<string, string>
  // biome-ignore lint/suspicious/noExplicitAny: whatever the app sends; each handler checks what it uses
  body: any
  account?: Account
  /** The address under which the app reached the back end, for links that must be whole */
  origin: string
}

/** A page or a file in place of a JSON reply. */
export class Content {
  constructor(
    readonly type: string,
    readonly body: string | Uint8Array,
  ) {}
}

/** Gives the reply, or nothing where there is no such thing. */
export type Handler = (call: Call) => unknown
/**
 * Handlers by method and path; `:name` stands for one part of the path. An address has one owner: where it serves
 * several kinds of things, that one calls the features which have the others.
 */
export type Routes = Record<string, Handler>

export const refused = (msg: string, code = 500) => ({ code, msg })

/** The part of the rows that a call asks for, with the count of all; where it names no `limit`, `size` of them. */
export function list<Row>(
  rows: Row[],
  { limit, offset }: { limit?: unknown; offset?: unknown } = {},
  size = rows.length,
) {
  const from = Number(offset) || 0
  return { count: rows.length, results: rows.slice(from, from + (Number(limit) || size)) }
}

/** One page of a list, as the main family answers it. */
export function pageOf<Row>(rows: readonly Row[], { pageNum, pageSize }: { pageNum?: string; pageSize?: string }) {
  const size = Number(pageSize) || 10
  const start = ((Number(pageNum) || 1) - 1) * size
  return { code: 200, total: rows.length, rows: rows.slice(start, start + size) }
}

/** A handler that needs a signed-in user; everybody else is told that the session is over. */
export const signedIn =
  (handler: (call: Call & { account: Account }) => unknown): Handler =>
  (call) => {
    const { account } = call
    return account ? handler({ ...call, account }) : refused('登录状态已过期，请重新登录', 401)
  }

/** The fields of a form, its files among them, or whatever the JSON holds. */
async function read(request: IncomingMessage): Promise<unknown> {
  const pieces: Buffer[] = []
  for await (const piece of request) pieces.push(piece as Buffer)
  const bytes = Buffer.concat(pieces)
  const type = request.headers['content-type'] ?? ''
  if (type.startsWith('multipart/form-data')) {
    return Object.fromEntries(await new Response(bytes, { headers: { 'Content-Type': type } }).formData())
  }
  return bytes.length ? JSON.parse(bytes.toString()) : {}
}

/**
 * Pages and files of users and of others stand on the app's own address here. Opened as a page, in a frame or not, none
 * of them has the app's origin.
 */
const GUARD = {
  'Content-Security-Policy':
    'sandbox allow-scripts allow-forms allow-downloads allow-popups allow-popups-to-escape-sandbox',
}

/** A player asks for a film piece by piece; some play none that comes only as a whole. */
function sendPart(response: ServerResponse, { type, body }: Content, range: RegExpMatchArray): void {
  const bytes = Buffer.from(body)
  const start = Number(range[1])
  const end = Math.min(Number(range[2] || bytes.length - 1), bytes.length - 1)
  if (start > end) return void response.writeHead(416, { 'Content-Range': `bytes */${bytes.length}` }).end()
  response.writeHead(206, {
    ...GUARD,
    'Content-Type': type,
    'Content-Length': end - start + 1,
    'Content-Range': `bytes ${start}-${end}/${bytes.length}`,
  })
  response.end(bytes.subarray(start, end + 1))
}

function send(response: ServerResponse, status: number, reply: unknown): void {
  const { type, body } = reply instanceof Content ? reply : new Content('application/json', JSON.stringify(reply))
  response.writeHead(status, {
    ...GUARD,
    'Content-Type': typeof body === 'string' ? `${type}; charset=utf-8` : type,
    // without it a download has no progress
    'Content-Length': Buffer.byteLength(body),
    'Cache-Control': 'no-store',
  })
  response.end(body)
}

/** Answers the back end's own addresses and leaves all others to the app's server. */
export function serve(find: ReturnType<typeof routeTable>, prefixes: string[]) {
  return async (request: IncomingMessage, response: ServerResponse, next: () => void): Promise<void> => {
    // anybody may send anything here, also what is no address
    const [path = '', search] = (request.url ?? '').split(/\?(.*)/s)
    if (!prefixes.some((prefix) => path.startsWith(prefix))) return next()
    try {
      const found = find(request.method, path)
      if (!found) return send(response, 404, refused('接口不存在', 404))
      const call = {
        params: found.params,
        query: Object.fromEntries(new URLSearchParams(search)),
        body: await read(request),
        account: accountOf(request.headers.authorization?.replace('Bearer ', '')),
        origin: `http://${request.headers.host}`,
      }
      const reply = await answerOnce(call, () => found.handler(call))
      if (reply === undefined) return send(response, 404, refused('内容不存在', 404))
      const range = /^bytes=(\d+)-(\d*)$/.exec(request.headers.range ?? '')
      if (reply instanceof Content && range) return sendPart(response, reply, range)
      send(response, 200, reply)
    } catch (error) {
      // identity and phone numbers stand in some addresses
      console.error(request.method, path.replace(/\d{11,}x?/gi, '…'), error)
      send(response, 500, refused('服务器内部错误'))
    }
  }
}
