import { readFileSync } from 'node:fs'
import type { Language } from '#/foundation/language/Language'

const read = (name: string): Record<string, string> =>
  JSON.parse(readFileSync(new URL(`./languages/${name}.json`, import.meta.url), 'utf8'))

/** The texts and work terms of each language; the app has the English ones built in. */
export const bundles: Record<keyof typeof Language, Record<string, string>> = {
  English: {},
  Spanish: read('spanish'),
  French: read('french'),
}
