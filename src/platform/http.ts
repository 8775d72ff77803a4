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
