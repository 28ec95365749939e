import { readFileSync } from 'node:fs'

const read = (name: string): Record<string, string> =>
  JSON.parse(readFileSync(new URL(`./languages/${name}.json`, import.meta.url), 'utf8'))

/** The texts and work terms of each language; the app has the English ones built in. */
export const bundles: Record<string, Record<string, string>> = {
  English: {},
  Spanish: read('spanish'),
  French: read('french'),
}
