/** A connection over which a service answers in pieces. */
import { onScopeDispose } from 'vue'
import { settings } from '@/settings'
import { onPage } from './page'

/** Milliseconds without a word after which a service won't answer any more, whatever the network says */
const SILENCE = 60_000

interface SocketEvents {
  open: () => void
  /** What the service sends as text */
  message: (text: string) => void
  /** It never opened, broke, fell silent or was closed by the other side. Comes once; closing it oneself is no end */
  end: () => void
}

/** Addresses come from the back end. Without encryption only its own host is spoken to. */
function checked(address: string): string {
  const { protocol, host, href } = new URL(address)
  if (protocol === 'wss:' || (protocol === 'ws:' && host === new URL(settings.apiHost, location.origin).host))
    return href
  throw new Error(`not a safe address for a socket: ${address}`)
}

export class Socket {
  private readonly connection: WebSocket
  private readonly listeners: { [K in keyof SocketEvents]: Set<SocketEvents[K]> } = {
    open: new Set(),
    message: new Set(),
    end: new Set(),
  }
  private patience: ReturnType<typeof setTimeout> | undefined

  /**
   * Throws where the address is none to connect to. Gives up after `timeout` milliseconds without a connection, or
   * `silence` without a word.
   */
  constructor(
    address: string,
    timeout = 100_000,
    private readonly silence = SILENCE,
  ) {
    this.connection = new WebSocket(checked(address))
    this.waitFor(timeout)
    this.connection.onopen = () => {
      this.waitFor(this.silence)
      for (const listener of [...this.listeners.open]) listener()
    }
    this.connection.onmessage = ({ data }) => {
      this.waitFor(this.silence)
      if (typeof data === 'string') for (const listener of [...this.listeners.message]) listener(data)
    }
    // an error is always followed by the close
    this.connection.onclose = () => this.end()
  }

  /** Listens until the returned function is called, or the socket is closed. */
  on<K extends keyof SocketEvents>(event: K, listener: SocketEvents[K]): () => void {
    this.listeners[event].add(listener)
    return () => this.listeners[event].delete(listener)
  }

  /** False where there is no open connection to send it over. */
  send(data: string | Blob | BufferSource): boolean {
    const open = this.connection.readyState === WebSocket.OPEN
    if (open) {
      this.connection.send(data)
      this.waitFor(this.silence)
    }
    return open
  }

  /** Nobody hears of it any more, whatever was on its way. */
  close(): void {
    clearTimeout(this.patience)
    for (const listeners of Object.values(this.listeners)) listeners.clear()
    this.connection.onopen = this.connection.onmessage = this.connection.onclose = null
    this.connection.close()
  }

  /** A slow line that still takes what is sent is no silence. */
  private waitFor(time: number, unsent = Number.POSITIVE_INFINITY): void {
    clearTimeout(this.patience)
    this.patience = setTimeout(() => {
      const left = this.connection.bufferedAmount
      if (left && left < unsent) this.waitFor(time, left)
      else this.end()
    }, time)
  }

  private end(): void {
    const listeners = [...this.listeners.end]
    this.close()
    for (const listener of listeners) listener()
  }
}

/**
 * The page's way to open a socket, one at a time: the next one closes the one before. The last is closed when the page
 * unloads; hiding the page leaves it open.
 */
export function useSocket(): (address: string, timeout?: number) => Socket {
  let socket: Socket | undefined
  let gone = false
  const close = () => socket?.close()
  const leave = () => {
    gone = true
    close()
  }
  onPage('unload', leave)
  onScopeDispose(leave)
  return (address, timeout) => {
    close()
    socket = new Socket(address, timeout)
    // its address may have been on the way while the user left
    if (gone) close()
    return socket
  }
}
