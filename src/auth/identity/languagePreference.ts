import { deviceLanguage } from '#/foundation/language/deviceLanguage'
import { isLanguage, type Language } from '#/foundation/language/Language'
import { decodeAccessToken } from '../vaults/accessToken'

/**
 * The language that the user has chosen; the device's when there is none. What the last user of the device spoke says
 * nothing about this one.
 */
export function readLanguagePreference(accessToken?: string): Language {
  if (!accessToken) return deviceLanguage()
  const { preferredLanguage } = decodeAccessToken(accessToken)
  return isLanguage(preferredLanguage) ? preferredLanguage : deviceLanguage()
}
