export type Method = 'GET' | 'POST' | 'PUT' | 'PATCH' | 'DELETE'

interface HttpRequest {
  method: Method
  url: string
  headers?: Record<string, string>
  /** Goes into the query of a GET, into the JSON body of every other request */
  data?: unknown
  /** Milliseconds without data after which it is given up */
  patience?: number
}

interface HttpReply {
  status: number
  /** The parsed JSON, else the text */
  body: unknown
}

function withQuery(url: string, data: unknown): string {
  const query = new URLSearchParams()
  for (const [name, value] of Object.entries(data ?? {})) {
    if (value !== undefined) query.set(name, typeof value === 'object' ? JSON.stringify(value) : String(value))
  }
  const text = String(query)
  return text ? `${url}${url.includes('?') ? '&' : '?'}${text}` : url
}

function parsed(text: string): unknown {
  try {
    return JSON.parse(text)
  } catch {
    return text
  }
}

/** Reads a reply whole. On a slow line it may take as long as it needs; it fails after `idle` milliseconds without data. */
async function receive(
  url: string,
  init: RequestInit,
  idle: number,
  onProgress?: (share: number) => void,
): Promise<{ status: number; content: Blob }> {
  const line = new AbortController()
  const giveUp = () => line.abort(new Error('超时'))
  const stop = () => line.abort(init.signal?.reason)
  let timer = setTimeout(giveUp, idle)
  init.signal?.addEventListener('abort', stop)
  try {
    init.signal?.throwIfAborted()
    const reply = await fetch(url, { ...init, signal: line.signal })
    const total = Number(reply.headers.get('Content-Length'))
    const pieces: BlobPart[] = []
    let arrived = 0
    for (const reader = reply.body?.getReader(); reader; ) {
      const { done, value } = await reader.read()
      if (done) break
      clearTimeout(timer)
      timer = setTimeout(giveUp, idle)
      pieces.push(value)
      arrived += value.length
      if (total) onProgress?.(Math.min(1, arrived / total))
    }
    return { status: reply.status, content: new Blob(pieces) }
  } finally {
    clearTimeout(timer)
    init.signal?.removeEventListener('abort', stop)
  }
}

/** Fails only where no reply came: no network, a refused connection, a time-out. */
export async function request({ method, url, headers, data, patience = 60_000 }: HttpRequest): Promise<HttpReply> {
  const reads = method === 'GET'
  const body = reads || data === undefined ? undefined : JSON.stringify(data)
  const { status, content } = await receive(reads ? withQuery(url, data) : url, { method, headers, body }, patience)
  return { status, body: parsed(await content.text()) }
}

/** Fetches a file. Fails when it is given up, and with the status where that isn't 200. */
export async function download(
  url: string,
  { onProgress, signal }: { onProgress?: (share: number) => void; signal?: AbortSignal } = {},
): Promise<Blob> {
  const { status, content } = await receive(url, { signal }, 30_000, onProgress)
  if (status !== 200) throw new Error(`状态码：${status}`)
  return content
}

/** Sends a file as the field of a form. Fails only where no reply came, or when it is given up. */
export function upload(
  { url, headers = {}, field, file }: { url: string; headers?: Record<string, string>; field: string; file: File },
  { onProgress, signal }: { onProgress?: (share: number) => void; signal?: AbortSignal } = {},
): Promise<HttpReply> {
  return new Promise((resolve, reject) => {
    // fetch tells nothing of what has been sent
    const call = new XMLHttpRequest()
    let timer: ReturnType<typeof setTimeout> | undefined
    const watchLine = () => {
      clearTimeout(timer)
      timer = setTimeout(() => call.abort(), 60_000)
    }
    const giveUp = () => call.abort()
    call.upload.onprogress = ({ loaded, total }) => {
      watchLine()
      onProgress?.(loaded / total)
    }
    call.onload = () => resolve({ status: call.status, body: parsed(call.responseText) })
    call.onerror = () => reject(new Error('没有网络'))
    call.onabort = () => reject(new Error('已中断'))
    call.onloadend = () => {
      clearTimeout(timer)
      signal?.removeEventListener('abort', giveUp)
    }
    call.open('POST', url)
    for (const [name, value] of Object.entries(headers)) call.setRequestHeader(name, value)
    const form = new FormData()
    form.append(field, file)
    signal?.addEventListener('abort', giveUp)
    watchLine()
    call.send(form)
  })
}
