// @vitest-environment node
import { expect, test } from 'vitest'
import { englishStrings } from '#/foundation/texts/english'
import { bundles } from './translations'

// Which word begins with a capital is the language's own.
const gaps = (text: string) =>
  text
    .toLowerCase()
    .match(/\{\d\}|\{\{[^}]+\}\}/g)
    ?.toSorted() ?? []
const isMadeOfGaps = (text: string) => !/[a-z]/i.test(text.replaceAll(/\{\{[^}]+\}\}|\{\d\}/g, ''))

test.each(['Spanish', 'French'] as const)(
  '%s has every text of the app, with the same gaps to fill',
  (language) => {
    const bundle = bundles[language]
    const wrong = Object.entries(englishStrings).filter(([key, text]) =>
      Object.hasOwn(bundle, key) ? `${gaps(bundle[key])}` !== `${gaps(text)}` : !isMadeOfGaps(text),
    )
    expect(wrong).toEqual([])
  },
)
