import { expect, test } from 'vitest'
import { englishStrings } from '#/foundation/texts/english'
import { getDefaultTerms } from '#/foundation/texts/translator'
import { bundles } from './translations'

test.each(['Spanish', 'French'])(
  '%s translates only what the app says, with the same gaps to fill',
  (language) => {
    const gaps = (text: string) => text.match(/\{\d\}|\{\{[^}]+\}\}/g)?.toSorted() ?? []
    const known: Record<string, string> = { ...getDefaultTerms(), ...englishStrings }
    for (const [key, text] of Object.entries(bundles[language])) {
      expect(known, key).toHaveProperty([key])
      expect(
        gaps(text).map((gap) => gap.toLowerCase()),
        key,
      ).toEqual(gaps(known[key]).map((gap) => gap.toLowerCase()))
    }
  },
)
