import { createHmac, randomBytes, randomUUID, timingSafeEqual } from 'node:crypto'
import { extname } from 'node:path'
import type { Answer, Service } from '../http'
import type { Lifetimes } from '../lifetimes'
import { demoPicture, mapTile } from './pictures'
import { demoPdf } from './pdf'

interface StoredFile {
  type: string
  bytes: Buffer
}

const TYPES: Record<string, string> = {
  '.pdf': 'application/pdf',
  '.png': 'image/png',
  '.jpg': 'image/jpeg',
  '.jpeg': 'image/jpeg',
}

/** Object storage: a file is written and read at an address that is signed for one of the two, and for a time. */
export class ObjectStorage {
  private readonly key = randomBytes(32)
  private readonly files = new Map<string, StoredFile>()

  constructor(
    private readonly origin: string,
    private readonly lifetimes: () => Lifetimes,
  ) {}

  /** For a new file: where to PUT it, and the path that stands for it afterwards. */
  upload(folder: string, filename: string): { url: string; path: string } {
    const path = `${folder}/${randomUUID()}/${filename.replace(/[\\/]/g, '_') || 'file'}`
    return { url: this.sign('PUT', path), path }
  }

  /**
   * Where a stored file can be read. Paths that begin with "demo/" always hold one: a document for ".pdf", a picture for
   * everything else.
   */
  address(path: string): string {
    return this.sign('GET', path)
  }

  /** The path behind an address that was given out; a path stays as it is. */
  pathOf(address: string): string {
    const start = `${this.origin}/storage/`
    return address.startsWith(start) ? decodeURIComponent(new URL(address).pathname.slice(9)) : address
  }

  has(path: string): boolean {
    return Boolean(this.find(path))
  }

  put(path: string, file: StoredFile) {
    this.files.set(path, file)
  }

  readonly service: Service = ({ method, path: address, url, headers, body }): Answer | undefined => {
    const path = decodeURIComponent(address.slice(1))
    if (method !== 'GET' && method !== 'PUT') return undefined
    const expires = url.searchParams.get('expires') ?? ''
    if (!this.isSigned(method, path, expires, url.searchParams.get('signature') ?? ''))
      return { status: 403, body: 'The signature does not fit this request' }
    if (Number(expires) < Date.now()) return { status: 403, body: 'The address has expired' }

    if (method === 'PUT') {
      this.put(path, { type: headers['content-type'] ?? typeOf(path), bytes: body })
      return {}
    }
    const file = this.find(path)
    if (!file) return { status: 404, body: 'No such file' }
    // A script or page that someone uploaded must not run in the app's own origin.
    const guard = { 'X-Content-Type-Options': 'nosniff', 'Content-Security-Policy': 'sandbox' }
    return part(file.bytes, headers.range, { 'Content-Type': file.type, ...guard, ...partsAreGiven })
  }

  private find(path: string): StoredFile | undefined {
    const stored = this.files.get(path)
    if (stored || !path.startsWith('demo/')) return stored
    const bytes = path.endsWith('.pdf') ? demoPdf(path) : demoPicture(path)
    const made = { type: path.endsWith('.pdf') ? TYPES['.pdf'] : TYPES['.png'], bytes }
    this.put(path, made)
    return made
  }

  private sign(method: string, path: string): string {
    const expires = String(Date.now() + this.lifetimes().signedAddress * 1000)
    const query = new URLSearchParams({ expires, signature: this.signature(method, path, expires) })
    return `${this.origin}/storage/${path.split('/').map(encodeURIComponent).join('/')}?${query}`
  }

  private isSigned(method: string, path: string, expires: string, signature: string): boolean {
    const right = Buffer.from(this.signature(method, path, expires))
    const given = Buffer.from(signature)
    return given.length === right.length && timingSafeEqual(given, right)
  }

  private signature(method: string, path: string, expires: string): string {
    return createHmac('sha256', this.key).update([method, path, expires].join('\n')).digest('base64url')
  }
}

/** A page of another origin has to be let know, too. */
const partsAreGiven = {
  'Accept-Ranges': 'bytes',
  'Access-Control-Expose-Headers': 'Accept-Ranges',
}

/** The bytes that were asked for, "bytes=0-65535", or all of them. */
function part(bytes: Buffer, range: string | undefined, headers: Record<string, string>): Answer {
  const [, first, last] = /^bytes=(\d+)-(\d*)$/.exec(range ?? '') ?? []
  const length = (body: Buffer) => ({ ...headers, 'Content-Length': String(body.length) })
  if (first === undefined) return { headers: length(bytes), body: bytes }
  const [from, to] = [Number(first), Math.min(Number(last || Infinity), bytes.length - 1)]
  if (from > to) return { status: 416, headers: { 'Content-Range': `bytes */${bytes.length}` } }
  const body = bytes.subarray(from, to + 1)
  return {
    status: 206,
    headers: { ...length(body), 'Content-Range': `bytes ${from}-${to}/${bytes.length}` },
    body,
  }
}

const typeOf = (path: string) => TYPES[extname(path).toLowerCase()] ?? 'application/octet-stream'

/** One picture for every tile of a map. */
export const tileService: Service = ({ method }) =>
  method === 'GET'
    ? { headers: { 'Content-Type': 'image/png', 'Cache-Control': 'max-age=86400' }, body: mapTile() }
    : undefined
