import { askServer } from '#/device/askServer'
import type { Language } from '#/foundation/language/Language'
import { identityServerBaseUrl, identityUserApiKey } from './identitySettings'
import { getIdentityUserId } from '../vaults/accessToken'

/** The sign-in whose own record is read or changed. */
interface SignIn {
  accessToken: string
  userid?: string
}

/** Asks with the user's own token; a key of the build only serves where the server refuses that. */
async function ask(signIn: SignIn, id: string, request?: RequestInit): Promise<unknown> {
  const send = (authorisation: string) =>
    askServer(`${identityServerBaseUrl}/api/user/${id}`, {
      ...request,
      headers: { 'Content-Type': 'application/json', ...request?.headers, Authorization: authorisation },
      signal: AbortSignal.timeout(15_000),
    })
  let response = await send(`Bearer ${signIn.accessToken}`)
  if (identityUserApiKey && [401, 403].includes(response.status)) response = await send(identityUserApiKey)
  const body = await response.json()
  if (!response.ok) throw new Error(body?.message || 'No error message provided')
  return body
}

async function fetchMfaMethods(signIn: SignIn, id: string): Promise<unknown[]> {
  const { user } = (await ask(signIn, id)) as { user?: { twoFactor?: { methods?: unknown[] } } }
  if (!user) throw new Error('The answer tells of no user')
  return user.twoFactor?.methods ?? []
}

/** The user's second factors; nothing when they can't be read, which says nothing about having one. */
export async function getMfaMethods(signIn: SignIn): Promise<unknown[] | undefined> {
  try {
    const id = getIdentityUserId(signIn)
    if (!id) throw new Error('The sign-in names no user')
    return await fetchMfaMethods(signIn, id)
  } catch (error) {
    console.error(`Failed to get User MFA methods with error: ${String(error)}.`)
    return undefined
  }
}

/** The access tokens given out from then on carry the language. Tells whether the server has taken it. */
export async function updatePreferredLanguage(signIn: SignIn, language: Language): Promise<boolean> {
  try {
    const id = getIdentityUserId(signIn)
    if (!id) return false
    await ask(signIn, id, {
      method: 'PATCH',
      headers: { 'Content-Type': 'application/merge-patch+json' },
      body: JSON.stringify({ user: { preferredLanguages: [language] } }),
    })
    return true
  } catch (error) {
    console.error('Failed to update language preference in FusionAuth with error:', error)
    return false
  }
}
