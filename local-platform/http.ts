import type { IncomingHttpHeaders, IncomingMessage, ServerResponse } from 'node:http'

export type Region = 'aus' | 'us'

/** One request to a service, its body already read. */
export interface Call {
  method: string
  /** Below the address where the service is mounted, e.g. "/graphql". */
  path: string
  url: URL
  headers: IncomingHttpHeaders
  body: Buffer
  region: Region
}

/** What a service answers: bytes and texts as they are, everything else as JSON; status 200 unless told. */
export interface Answer {
  status?: number
  headers?: Record<string, string>
  body?: unknown
}

/** Gives nothing when the path is not one of its own. */
export type Service = (call: Call) => Answer | undefined | Promise<Answer | undefined>

/** Thrown anywhere in a service: the answer is `{ message }` with this status. */
export class Refusal extends Error {
  constructor(
    readonly status: number,
    message: string,
  ) {
    super(message)
  }
}

/** The app on a phone is served from an origin of its own; in a browser it shares the platform's. */
export const isAppOrigin = (origin: string): boolean =>
  /^(https?:\/\/(127\.0\.0\.1|localhost)(:\d+)?|capacitor:\/\/localhost)$/.test(origin)

const MAX_BODY = 64 * 1024 * 1024

export async function readBody(req: IncomingMessage): Promise<Buffer> {
  const parts: Buffer[] = []
  let size = 0
  for await (const part of req) {
    size += part.length
    if (size > MAX_BODY) throw new Refusal(413, 'The body is too large')
    parts.push(part)
  }
  return Buffer.concat(parts)
}

/** The call's body as a JSON object or list; anything else is refused with 400. */
export function readJson<T extends object = Record<string, unknown>>(call: Pick<Call, 'body'>): T {
  const value = parseJson(call.body.toString('utf8'))
  if (typeof value !== 'object' || value === null) throw new Refusal(400, 'A JSON body is expected')
  return value as T
}

export function parseJson(text: string): unknown {
  try {
    return JSON.parse(text)
  } catch {
    return undefined
  }
}

export function send(res: ServerResponse, { status = 200, headers, body }: Answer) {
  const raw = typeof body === 'string' || Buffer.isBuffer(body)
  res.writeHead(status, {
    ...(body !== undefined && { 'Content-Type': raw ? 'text/plain; charset=utf-8' : 'application/json' }),
    'Cache-Control': 'no-store',
    ...headers,
  })
  res.end(raw || body === undefined ? body : JSON.stringify(body))
}
