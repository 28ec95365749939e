import { isLanguage, Language } from '#/foundation/language/Language'
import { decodeAccessToken } from '../vaults/accessToken'

/** The language that the user has chosen at the identity server; English when there is none. */
export function readLanguagePreference(accessToken?: string): Language {
  if (!accessToken) return Language.English
  const { preferredLanguage } = decodeAccessToken(accessToken)
  return isLanguage(preferredLanguage) ? preferredLanguage : Language.English
}
