import { isLanguage, Language } from '#/foundation/language/Language'
import { decodeAccessToken } from '../vaults/accessToken'

/** The language that the user has chosen; English when there is none, whatever the device speaks. */
export function readLanguagePreference(accessToken?: string): Language {
  const preferred = accessToken && decodeAccessToken(accessToken).preferredLanguage
  return isLanguage(preferred) ? preferred : Language.English
}
