import { readFile } from 'node:fs/promises'
import type { Service } from '../http'

const FILES: Record<string, string> = { '/viewer.js': 'text/javascript', '/viewer.css': 'text/css' }

/** The script and styles of the model viewer, which the app loads only with the right digests. */
export const viewerService: Service = async ({ path }) => {
  const type = FILES[path]
  if (!type) return undefined
  const body = await readFile(new URL(`../viewer${path}`, import.meta.url))
  return { headers: { 'Content-Type': type, 'Access-Control-Allow-Origin': '*' }, body }
}
