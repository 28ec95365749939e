import { createServer, type IncomingMessage, type Server, type ServerResponse } from 'node:http'
import type { AddressInfo } from 'node:net'

/** Answers a request, or gives false to leave it to the next one. */
export type Handler = (req: IncomingMessage, res: ServerResponse, url: URL) => Promise<boolean> | boolean

export interface Listening {
  close(): Promise<void>
}

/** Everything the app talks to, and the app itself, behind one address of this machine. */
export async function listen(
  port: number,
  handlers: (server: Server, origin: string) => Promise<Handler[]>,
): Promise<Listening> {
  const server = createServer()
  await new Promise<void>((resolve, reject) =>
    server.once('error', reject).listen(port, '127.0.0.1', resolve),
  )
  const origin = `http://127.0.0.1:${(server.address() as AddressInfo).port}`
  // Somebody may ask before it is ready.
  const chain = handlers(server, origin)
  server.on('request', async (req, res) => {
    try {
      const url = new URL(req.url ?? '/', origin)
      for (const handler of await chain) if (await handler(req, res, url)) return
      res.writeHead(404).end()
    } catch (error) {
      console.error(error)
      if (!res.headersSent) res.writeHead(500)
      res.end()
    }
  })
  await chain
  return {
    close: () =>
      new Promise((resolve) => {
        server.close(() => resolve())
        server.closeAllConnections()
      }),
  }
}
