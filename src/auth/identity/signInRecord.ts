import { inThisSession } from '#/state/session'
import { AuthenticationVault, type AuthenticationData } from '../vaults/AuthenticationVault'

/** One at a time, over all tabs: whoever changes the stored sign-in reads it inside this lock first. */
export function withSignInLock<Result>(work: () => Promise<Result>): Promise<Result> {
  return navigator.locks.request('groundtally-auth', work)
}

/**
 * Lays these fields over the stored sign-in, as long as it is still the same user's. An old copy written whole would put
 * a used refresh token back.
 */
export function changeAuthenticationData(
  { userid }: AuthenticationData,
  fields: Partial<AuthenticationData>,
): Promise<AuthenticationData | null> {
  const here = inThisSession()
  return withSignInLock(async () => {
    const stored = await here(AuthenticationVault.restoreAuthenticationData())
    if (!stored || stored.userid !== userid) return null
    const changed = { ...stored, ...fields }
    await here(AuthenticationVault.storeAuthenticationData(changed))
    return changed
  })
}
