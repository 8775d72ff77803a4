export type Method = 'GET' | 'POST' | 'PUT' | 'PATCH' | 'DELETE'

export interface HttpRequest {
  method: Method
  url: string
  headers?: Record<string, string>
  /** Goes into the query of a GET, into the JSON body of every other request */
  data?: unknown
  /** Milliseconds */
  timeout?: number
}

export interface HttpReply {
  status: number
  /** The parsed JSON, else the text */
  body: unknown
}

function withQuery(url: string, data: unknown): string {
  const query = new URLSearchParams()
  for (const [name, value] of Object.entries(data ?? {})) {
    if (value !== undefined) query.set(name, typeof value === 'object' ? JSON.stringify(value) : String(value))
  }
  return query.size ? `${url}${url.includes('?') ? '&' : '?'}${query}` : url
}

function parsed(text: string): unknown {
  try {
    return JSON.parse(text)
  } catch {
    return text
  }
}

/** Fails only where no reply came: no network, a refused connection, a time-out. */
export async function request({ method, url, headers, data, timeout = 60_000 }: HttpRequest): Promise<HttpReply> {
  const reads = method === 'GET'
  const reply = await fetch(reads ? withQuery(url, data) : url, {
    method,
    headers,
    body: reads || data === undefined ? undefined : JSON.stringify(data),
    signal: AbortSignal.timeout(timeout),
  })
  return { status: reply.status, body: parsed(await reply.text()) }
}

/**
 * Fetches a file. It may take as long as it needs while data arrives; fails after `idle` milliseconds without any,
 * when it is given up, and with the status where that isn't 200.
 */
export async function download(
  url: string,
  {
    idle = 30_000,
    onProgress,
    signal,
  }: { idle?: number; onProgress?: (share: number) => void; signal?: AbortSignal } = {},
): Promise<Blob> {
  const silence = new AbortController()
  let timer = setTimeout(() => silence.abort(new Error('超时')), idle)
  try {
    const reply = await fetch(url, { signal: AbortSignal.any([silence.signal, ...(signal ? [signal] : [])]) })
    if (reply.status !== 200) throw new Error(`状态码：${reply.status}`)
    const total = Number(reply.headers.get('Content-Length'))
    const pieces: BlobPart[] = []
    let arrived = 0
    for (const reader = reply.body?.getReader(); reader; ) {
      const { done, value } = await reader.read()
      if (done) break
      clearTimeout(timer)
      timer = setTimeout(() => silence.abort(new Error('超时')), idle)
      pieces.push(value)
      arrived += value.length
      if (total) onProgress?.(Math.min(1, arrived / total))
    }
    return new Blob(pieces)
  } finally {
    clearTimeout(timer)
  }
}
