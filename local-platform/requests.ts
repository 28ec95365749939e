import { parseJson, type Call } from './http'

/** One request as it arrived, for tests to read. */
export interface ArrivedRequest {
  at: number
  method: string
  path: string
  query: Record<string, string>
  headers: Record<string, string | string[] | undefined>
  /** The names of its GraphQL operations, in the order of a batch. */
  operations: string[]
  /** The parsed JSON, or nothing for other bodies. */
  body: unknown
  /** Missing while the request runs, and when no answer was given. */
  status?: number
}

const KEPT = 2000

export class RequestLog {
  readonly arrived: ArrivedRequest[] = []

  add(method: string, url: URL, headers: Call['headers'], bytes: Buffer): ArrivedRequest {
    const body = bytes.length ? parseJson(bytes.toString('utf8')) : undefined
    const request: ArrivedRequest = {
      at: Date.now(),
      method,
      path: url.pathname,
      query: Object.fromEntries(url.searchParams),
      headers,
      operations: operationNames(body),
      body,
    }
    this.arrived.push(request)
    if (this.arrived.length > KEPT) this.arrived.shift()
    return request
  }
}

function operationNames(body: unknown): string[] {
  if (Array.isArray(body)) return body.map((item) => operationName(item) ?? '')
  const name = operationName(body)
  return name ? [name] : []
}

function operationName(item: unknown): string | undefined {
  const { operationName: told, query } = Object(item) as Record<string, unknown>
  if (typeof told === 'string') return told
  return typeof query === 'string' ? /\b(?:query|mutation)\s+(\w+)/.exec(query)?.[1] : undefined
}
