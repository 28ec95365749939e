import { appendFile, readdir, readFile } from 'node:fs/promises'
import { join } from 'node:path'
import type { Plugin } from 'vite'

/** The licences of all code in the build; this plug-in adds those of fonts and other files that go along as they are. */
export const LICENCES = 'licences.md'

/** The packages that these files come from, as folders. */
export const packagesOf = (files: readonly string[]): string[] => [
  ...new Set(files.flatMap((file) => /^.*node_modules\/(@[^/]+\/)?[^/]+/.exec(file)?.[0] ?? [])),
]

export async function licenceOf(folder: string): Promise<string> {
  const file = (await readdir(folder)).find((name) => /^licen[cs]e/i.test(name))
  if (!file) throw new Error(`${folder} has no licence: it can't go into the build`)
  const { name } = JSON.parse(await readFile(join(folder, 'package.json'), 'utf8')) as { name: string }
  return `\n## ${name}\n\n${await readFile(join(folder, file), 'utf8')}`
}

export function licencesPlugin(): Plugin {
  return {
    name: 'licences',
    apply: 'build',
    writeBundle: {
      order: 'post',
      sequential: true,
      async handler({ dir }, bundle) {
        const files = Object.values(bundle).flatMap((one) =>
          one.type === 'asset' ? one.originalFileNames : [],
        )
        const known = await readFile(join(dir!, LICENCES), 'utf8')
        const isMissing = (folder: string) => !known.includes(`## ${folder.split('node_modules/').at(-1)} `)
        for (const folder of packagesOf(files).filter(isMissing))
          await appendFile(join(dir!, LICENCES), await licenceOf(folder))
      },
    },
  }
}
