import { readFile } from 'node:fs/promises'
import { extname, join, normalize } from 'node:path'
import type { Server } from 'node:http'
import type { Handler } from './server'

const TYPES: Record<string, string> = {
  '.html': 'text/html; charset=utf-8',
  '.js': 'text/javascript',
  '.mjs': 'text/javascript',
  '.css': 'text/css',
  '.json': 'application/json',
  '.svg': 'image/svg+xml',
  '.png': 'image/png',
  '.wasm': 'application/wasm',
  '.woff2': 'font/woff2',
}

export interface AppFiles {
  handler: Handler
  close?(): Promise<void>
}

/** The built app. */
export function builtApp(folder: string): AppFiles {
  const handler: Handler = async (_req, res, url) => {
    const path = normalize(decodeURIComponent(url.pathname))
    const file = path === '/' ? '/index.html' : path
    const body = await readFile(join(folder, file)).catch(() => null)
    if (!body) return false
    res.writeHead(200, { 'Content-Type': TYPES[extname(file)] ?? 'application/octet-stream' }).end(body)
    return true
  }
  return { handler }
}

/** The app as it is being written: changes show at once. */
export async function appInDevelopment(server: Server): Promise<AppFiles> {
  const { createServer } = await import('vite')
  const vite = await createServer({
    server: { middlewareMode: true, ws: { server } },
    appType: 'spa',
    logLevel: 'warn',
  })
  return {
    handler: (req, res) =>
      new Promise((resolve, reject) => {
        res.once('finish', () => resolve(true))
        vite.middlewares(req, res, (error: unknown) => (error ? reject(error) : resolve(false)))
      }),
    close: () => vite.close(),
  }
}
