/*
 * Reads each file of a finished build, takes its size and digest, and writes the list into the
 * same folder twice: as plain JSON and as a Base64 payload.
 */
import { createHash } from 'node:crypto'
import { readdir, readFile, writeFile } from 'node:fs/promises'
import { join, relative, sep } from 'node:path'
import type { Plugin } from 'vite'

export interface Asset {
  /** Path within the web content. */
  href: string
  /**
   * In bytes, not characters: an `é` in UTF-8 counts 2.
   */
  size: number
  integrity: string
}

export async function listAssets(folder: string): Promise<Asset[]> {
  const entries = await readdir(folder, { recursive: true, withFileTypes: true })
  const files = entries.filter((entry) => entry.isFile()).map((entry) => join(entry.parentPath, entry.name))
  // Sorted before reading starts; `Promise.all` keeps that order, whichever file is read first.
  return Promise.all(
    files.sort().map(async (file) => {
      const content = await readFile(file)
      const digest = createHash('sha256').update(content).digest('base64')
      return {
        href: relative(folder, file).split(sep).join('/'),
        size: content.length,
        integrity: `sha256-${digest}`,
      }
    }),
  )
}

/** Lists what belongs to a build, so that a live update fetches only what has changed and can check it. */
export function manifestPlugin(): Plugin {
  return {
    name: 'asset-manifests',
    apply: 'build',
    writeBundle: {
      order: 'post',
      async handler({ dir }) {
        // Made before either manifest is written, so that neither is listed by the run that
        // creates it.
        const list = JSON.stringify(await listAssets(dir!))
        const payload = Buffer.from(list).toString('base64')
        await writeFile(join(dir!, 'asset-manifest.json'), list)
        await writeFile(join(dir!, 'live-update-manifest.json'), JSON.stringify({ payload }))
      },
    },
  }
}
