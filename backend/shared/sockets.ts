/** Sockets of the sample back end, on the port of everything else. */
import type { HttpServer } from 'vite'
import { type RawData, type WebSocket, WebSocketServer } from 'ws'

/** Deals with one connection, from its opening. Messages that come before it listens are lost. */
type SocketHandler = (socket: WebSocket, query: Record<string, string>) => void
/** Handlers by path, below `/sockets/`: the app's own server keeps a socket of its own elsewhere. */
export type SocketRoutes = Record<`/sockets/${string}`, SocketHandler>

const LARGEST_MESSAGE = 20 * 1024 * 1024

export function serveSockets(server: HttpServer, routes: SocketRoutes): void {
  const sockets = new WebSocketServer({ noServer: true, maxPayload: LARGEST_MESSAGE })
  const table = new Map<string, SocketHandler>(Object.entries(routes))
  server.on('upgrade', (request, connection, head) => {
    const address = request.url ?? '/'
    if (!URL.canParse(address, 'http://localhost')) return connection.end('HTTP/1.1 400 Bad Request\r\n\r\n')
    const { pathname, searchParams } = new URL(address, 'http://localhost')
    if (!pathname.startsWith('/sockets/')) return
    const handler = table.get(pathname)
    if (!handler) return connection.end('HTTP/1.1 404 Not Found\r\n\r\n')
    sockets.handleUpgrade(request, connection, head, (socket) => {
      // a phone that goes away in the middle of a message is no reason to stop
      socket.on('error', (error) => console.error(pathname, error))
      handler(socket, Object.fromEntries(searchParams))
    })
  })
}

/** The address of a socket, for the app that reached the back end under `origin`. */
export const socketUrl = (origin: string, path: keyof SocketRoutes): string => origin.replace(/^http/, 'ws') + path

/** The object that a text message holds; an empty one where it holds none. */
// biome-ignore lint/suspicious/noExplicitAny: whatever the app sends; each handler checks what it uses
export function readMessage(message: RawData): any {
  try {
    return Object(JSON.parse(String(message)))
  } catch {
    return {}
  }
}
