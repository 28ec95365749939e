import { isLanguage } from '#/foundation/language/Language'
import { readJson, Refusal, type Service } from '../http'
import type { Platform } from '../platform'

/** Reads and changes an account. A user's own access token opens the own record only. */
export function userApi(platform: Platform): Service {
  return async (call) => {
    const id = decodeURIComponent(call.path.slice(1))
    const { account } = await platform.signedIn(call)
    if (account.id !== id) throw new Refusal(401, 'Not authorised')
    if (call.method === 'PATCH') {
      if (!call.headers['content-type']?.startsWith('application/merge-patch+json'))
        throw new Refusal(415, 'A merge patch is expected')
      const { user } = readJson<{ user?: { preferredLanguages?: unknown } }>(call)
      const languages = user?.preferredLanguages
      if (!Array.isArray(languages) || !languages.every(isLanguage))
        throw new Refusal(400, 'A list of languages is expected')
      account.preferredLanguages = languages
    } else if (call.method !== 'GET') throw new Refusal(405, 'Not allowed')
    const { fullName, email, preferredLanguages, twoFactorMethods } = account
    return {
      body: { user: { id, fullName, email, preferredLanguages, twoFactor: { methods: twoFactorMethods } } },
    }
  }
}
