import { readFileSync } from 'node:fs'
import { parseEnv } from 'node:util'
import type { Platform } from '../platform'
import type { Handler } from '../server'
import { accountPages } from './accountPages'
import { passwordPage } from './passwordReset'
import { makeProvider } from './provider'
import { signInSteps } from './signIn'

/** The app's client id, from the same file as the app's own. */
export const clientId: string =
  process.env.VITE_OAUTH_CLIENT_ID ??
  String(parseEnv(readFileSync(new URL('../../.env', import.meta.url), 'utf8')).VITE_OAUTH_CLIENT_ID)

/** Everything under "/identity" but the user API. */
export function identityServer(platform: Platform): Handler {
  const provider = makeProvider(platform, clientId)
  const openId = provider.callback()
  const signIn = signInSteps(platform, provider)
  const account = accountPages(platform, provider)
  const password = passwordPage(platform)
  return async (req, res, url) => {
    const path = url.pathname.slice('/identity'.length)
    if (path.startsWith('/sign-in/')) await signIn(req, res)
    else if (path.startsWith('/account/')) await account(req, res, url)
    else if (path.startsWith('/password/')) await password(req, res, url)
    else {
      // The server takes its own paths from here, and the whole address from the original one.
      Object.assign(req, { originalUrl: req.url, url: req.url?.slice('/identity'.length) })
      await openId(req, res)
    }
    return true
  }
}
