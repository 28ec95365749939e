import type { ServerResponse } from 'node:http'
import type { Html } from './html'

export function showPage(res: ServerResponse, page: Html, status = 200) {
  res.writeHead(status, {
    'Content-Type': 'text/html; charset=utf-8',
    'Cache-Control': 'no-store',
    'X-Frame-Options': 'DENY',
    'Referrer-Policy': 'no-referrer',
  })
  res.end(page.text)
}
