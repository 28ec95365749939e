import { inThisSession, whileSessionLasts } from '#/state/session'
import type { Language } from '#/foundation/language/Language'
import { endsSoon } from '#/util/endsSoon'
import { serverNow } from '#/util/serverTime'
import { OfflineStore } from '#/offline/OfflineStore'
import { identityProvider } from './identity/identityProvider'
import { getMfaMethods, updatePreferredLanguage } from './identity/identityUserApi'
import { OidcError } from './OidcClient'
import { Refusal } from './refusal'
import { changeAuthenticationData } from './identity/signInRecord'
import { guarded } from './sessionParts'
import { decodeAccessToken } from './vaults/accessToken'
import { AuthenticationVault, type AuthenticationData } from './vaults/AuthenticationVault'

/**
 * Takes up the stored sign-in and refreshes it at the identity server when it is due, or when `force` is set. A server
 * that can't be reached leaves the sign-in as it is; a failure means that there is none to work with.
 */
export async function authenticateSession(
  force = false,
): Promise<{ authenticationData: AuthenticationData }> {
  const stored = AuthenticationVault.getAuthenticationData()
  if (!stored)
    throw new Refusal(
      `${OfflineStore.isOffline ? 'Offline' : 'Online'} and no stored authentication data found`,
    )
  if (OfflineStore.isOffline) return { authenticationData: stored }

  const here = inThisSession()
  const refreshing = refreshSessionIfNeeded(stored, force || !!stored.languagePreferenceChanged)
  if (!force && !(await here(endsSoon(refreshing)))) return { authenticationData: stored }
  const refreshed = await here(refreshing)
  if (!refreshed) return { authenticationData: stored }
  const { languagePreferenceChanged, unsentLanguage } = refreshed
  if (unsentLanguage) void sendLanguage(refreshed, unsentLanguage)
  else if (languagePreferenceChanged) await here(keep(stored, { languagePreferenceChanged: false }))
  const mfaMethods = noteMfaMethods(refreshed)
  // They count only for whoever was refused without one, and comes here to try again.
  if (force) await here(mfaMethods)
  return { authenticationData: AuthenticationVault.getAuthenticationData() ?? refreshed }
}

/** Puts the user's second factors beside the sign-in as soon as the identity server has told them. */
export const noteMfaMethods = (signIn: AuthenticationData): Promise<void> =>
  whileSessionLasts(async (here) => {
    const mfaMethods = await here(getMfaMethods(signIn))
    if (mfaMethods) await here(keep(signIn, { mfaMethods }))
  })

/** The user chose a language: it is theirs on every device once the identity server has it. */
export async function changeLanguagePreference(language: Language): Promise<void> {
  const signIn = AuthenticationVault.getAuthenticationData()
  if (!signIn) return
  await guarded('tell the identity server of the language', async () => {
    await changeAuthenticationData(signIn, { languagePreferenceChanged: true, unsentLanguage: language })
    await authenticateSession()
  })
}

const sendLanguage = (signIn: AuthenticationData, language: Language) =>
  whileSessionLasts(async (here) => {
    const isTaken = await here(updatePreferredLanguage(signIn, language))
    const isStillWanted = AuthenticationVault.getAuthenticationData()?.unsentLanguage === language
    if (isTaken && isStillWanted) await here(keep(signIn, { unsentLanguage: null }))
  })

const keep = (signIn: AuthenticationData, fields: Partial<AuthenticationData>) =>
  guarded('store the sign-in', () => changeAuthenticationData(signIn, fields))

/** Nothing when the identity server can't be asked. */
async function refreshSessionIfNeeded(
  data: AuthenticationData,
  force: boolean,
): Promise<AuthenticationData | undefined> {
  if (!data.accessToken) throw new Refusal('No access token found')
  if (!force && !hasExpired(data.accessToken)) return data
  const here = inThisSession()
  try {
    return { ...data, ...(await here(identityProvider.refresh(data))) }
  } catch (error) {
    here()
    console.error('Failed to refresh session', error instanceof OidcError ? error.code : error)
    if (error instanceof OidcError && error.code === 'refused')
      throw new Refusal('Failed to refresh session', { cause: error })
    return undefined
  }
}

function hasExpired(accessToken: string): boolean {
  try {
    return Number(decodeAccessToken(accessToken).exp) * 1000 < serverNow()
  } catch (error) {
    throw new Refusal((error as Error).message, { cause: error })
  }
}
