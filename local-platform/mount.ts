import type { ServerResponse } from 'node:http'
import { NO_ANSWER } from './failures'
import {
  isAppOrigin,
  readBody,
  Refusal,
  send,
  type Answer,
  type Call,
  type Region,
  type Service,
} from './http'
import type { Platform } from './platform'
import type { Handler } from './server'

const OF_SERVICES = [
  'Accept',
  'Authorization',
  'Content-Type',
  'Timezone-Offset',
  'Groundtally-Version',
  'X-QUORVANE-TENANT-ID',
  'X-QUORVANE-LOGIN-ID',
]

/** What a page of another host may send, by the beginning of the path. README.md asks no more of real servers. */
const ALLOWED = [
  { start: '/services/', methods: 'GET, POST, PUT, DELETE', headers: OF_SERVICES },
  { start: '/identity/', methods: 'GET, POST, PATCH', headers: ['Authorization', 'Content-Type'] },
  { start: '/storage/', methods: 'GET, PUT', headers: ['Content-Type', 'Range'] },
  { start: '/', methods: 'GET', headers: [] },
]

function allowOrigin(platform: Platform, res: ServerResponse, origin: string | undefined, path: string) {
  if (!origin || !isAppOrigin(origin)) return
  const { methods, headers } = ALLOWED.find(({ start }) => path.startsWith(start))!
  const takesKeys = platform.takesWriteKeys && headers === OF_SERVICES
  res.setHeader('Access-Control-Allow-Origin', origin)
  res.setHeader('Vary', 'Origin')
  res.setHeader('Access-Control-Allow-Methods', methods)
  res.setHeader(
    'Access-Control-Allow-Headers',
    [...headers, ...(takesKeys ? ['Idempotency-Key'] : [])].join(', '),
  )
  if (platform.showsDate && headers === OF_SERVICES) res.setHeader('Access-Control-Expose-Headers', 'Date')
  res.setHeader('Access-Control-Max-Age', '600')
}

/**
 * Puts services behind the road that every request takes: read, written down, failed on purpose or carried out, and a
 * repeated write answered from memory. Addresses that begin with "/services/<region>" carry their region.
 */
export function mount(platform: Platform, services: Record<string, Service>): Handler {
  return async (req, res, url) => {
    const region: Region = url.pathname.startsWith('/services/us/') ? 'us' : 'aus'
    const path = url.pathname.replace(/^\/services\/(aus|us)\//, '/services/*/')
    const prefix = Object.keys(services).find((start) => path === start || path.startsWith(`${start}/`))
    if (!prefix) return false

    allowOrigin(platform, res, req.headers.origin, url.pathname)
    // Tests that run outside a browser would read it all the same.
    res.sendDate = platform.showsDate
    if (platform.showsDate) res.setHeader('Date', new Date(platform.clock()).toUTCString())
    if (req.method === 'OPTIONS') {
      res.writeHead(204).end()
      return true
    }
    if (!platform.takesWriteKeys) delete req.headers['idempotency-key']
    const call: Call = {
      method: req.method ?? 'GET',
      path: path.slice(prefix.length) || '/',
      url,
      headers: req.headers,
      body: await readBody(req),
      region,
    }
    const arrived = platform.requests.add(call.method, url, call.headers, call.body)
    const carryOut = () => answer(services[prefix], call)
    const owner = await ownerOf(platform, call)
    const target = {
      method: call.method,
      path: url.pathname,
      operations: arrived.operations,
      isCarriedOut: platform.repeatedWrites.knows(call, owner),
    }
    const result = await platform.failures.pass(target, () =>
      platform.repeatedWrites.pass(call, owner, carryOut),
    )
    if (result === NO_ANSWER) {
      if (call.method === 'POST') breakOff(res)
      else res.destroy()
      return true
    }
    arrived.status = result.status ?? 200
    send(res, result)
    return true
  }
}

/** In the middle of an answer: a browser that has seen nothing of it sends even a POST again by itself. */
const breakOff = (res: ServerResponse) =>
  res.writeHead(200, { 'Content-Length': '2' }).write(' ', () => res.destroy())

/** The same road for a handler that reads and answers by itself; its bodies are not written down. */
export function overRoad(platform: Platform, prefix: string, handler: Handler): Handler {
  return async (req, res, url) => {
    if (!url.pathname.startsWith(prefix)) return false
    const method = req.method ?? 'GET'
    const arrived = platform.requests.add(method, url, req.headers, Buffer.alloc(0))
    const { failure, instead } = await platform.failures.begin({ method, path: url.pathname, operations: [] })
    if (instead === NO_ANSWER) {
      res.destroy()
      return true
    }
    if (instead) {
      allowOrigin(platform, res, req.headers.origin, url.pathname)
      send(res, instead)
    } else {
      if (failure?.noAnswer === 'lost') res.end = () => res.destroy()
      await handler(req, res, url)
    }
    arrived.status = res.statusCode
    return true
  }
}

async function answer(service: Service, call: Call): Promise<Answer> {
  try {
    return (await service(call)) ?? { status: 404, body: { message: 'Not found' } }
  } catch (error) {
    if (error instanceof Refusal) return { status: error.status, body: { message: error.message } }
    console.error(call.method, call.url.pathname, error)
    return { status: 500, body: { message: 'Internal server error' } }
  }
}

/** A repeated write is recognised across renewed tokens; whose token is refused gets no earlier answer. */
async function ownerOf(platform: Platform, call: Call): Promise<string> {
  if (!call.headers['idempotency-key']) return ''
  const caller = await platform.authenticate(call).catch(() => undefined)
  return caller ? `${caller.tenantId}/${caller.userId}` : (call.headers.authorization ?? '')
}
