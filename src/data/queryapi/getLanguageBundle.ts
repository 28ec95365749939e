import { Language } from '#/foundation/language/Language'
import { LanguageStore } from '#/foundation/language/LanguageStore'
import type { StringTable } from '#/foundation/texts/StringTable'
import { personalClient } from '../clients/GraphQLBatchClient'
import { graphqlString } from './fragment'

/** What the server calls the languages. */
export const bundleLanguageNames: Record<Language, string> = {
  [Language.English]: 'English',
  [Language.Spanish]: 'Spanish',
  [Language.French]: 'French',
}

const query = graphqlString`query getLanguageBundle($language: Language!) {
  Translations(language: $language) { translations }
}`

interface Wanted {
  language?: Language
  /** Nobody has asked for the texts: no dialog tells of a failure. */
  isQuiet?: boolean
}

/** Downloads the texts of a language and puts them in force; none when the server has none, null when it gives no answer. */
export async function getLanguageBundle({ language, isQuiet }: Wanted): Promise<StringTable | null> {
  if (!language) return null
  const variables = { language: bundleLanguageNames[language] }
  const answer = await personalClient.query<{ Translations: { translations: StringTable | null } }>(
    { query, variables },
    !isQuiet,
  )
  if (!answer.success) return null
  const { translations } = answer.body.Translations
  if (translations && Object.keys(translations).length > 0)
    await LanguageStore.keepBundle(language, translations)
  return translations ?? {}
}
