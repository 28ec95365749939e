import type { IncomingMessage, ServerResponse } from 'node:http'
import type { InteractionResults, Provider } from 'oidc-provider'
import { readBody } from '../http'
import { whoCanSignIn } from '../people/demo'
import type { Account, LoginType } from '../people'
import type { Platform } from '../platform'
import { codePage, providerPage, signInPage } from './pages'
import { sendCode, type SentCode } from './secondFactor'
import { showPage } from './show'

interface Step {
  account: Account
  loginType: LoginType
  code: SentCode
}

/** The pages between the app's request and its answer: who is it, and a second factor where the account has one. */
export function signInSteps(platform: Platform, provider: Provider) {
  const waiting = new Map<string, Step>()

  return async (req: IncomingMessage, res: ServerResponse) => {
    const { prompt, params, session, uid, grantId } = await provider.interactionDetails(req, res)
    if (prompt.name === 'consent') {
      const result = await consent(
        provider,
        prompt.details,
        { grantId, accountId: session?.accountId },
        params,
      )
      return provider.interactionFinished(req, res, result, { mergeWithLastSubmission: true })
    }

    const finish = (result: InteractionResults) =>
      provider.interactionFinished(req, res, result, { mergeWithLastSubmission: false })
    const signIn = (account: Account, ...amr: string[]) =>
      finish({ login: { accountId: account.id, amr, remember: true } })

    if (req.method !== 'POST') return showPage(res, signInPage(whoCanSignIn()))
    const form = new URLSearchParams((await readBody(req)).toString('utf8'))
    const email = form.get('email') ?? ''
    const step = form.get('step')

    /** Past the first factor. */
    const identified = (account: Account, loginType: LoginType) => {
      if (!account.twoFactorMethods.length) return signIn(account, loginType)
      waiting.set(uid, { account, loginType, code: sendCode(platform, account) })
      return showPage(res, codePage(account.email))
    }

    switch (step) {
      case 'cancel':
        return finish({ error: 'access_denied', error_description: 'The user cancelled' })
      case 'password': {
        const account = platform.people.accountOf(email)
        if (account?.password === form.get('password')) return identified(account, 'PASSWORD')
        return showPage(res, signInPage(whoCanSignIn(), email, 'Wrong e-mail or password'), 401)
      }
      case 'person': {
        const account = platform.people.accountOf(email)
        if (account) return identified(account, form.get('loginType') as LoginType)
        return showPage(res, signInPage(whoCanSignIn()), 401)
      }
      case 'code': {
        const waits = waiting.get(uid)
        if (!waits?.code.stillValid()) {
          return showPage(
            res,
            signInPage(whoCanSignIn(), '', 'The code is no longer valid. Sign in again.'),
            401,
          )
        }
        if (!waits.code.fits(form.get('code')))
          return showPage(res, codePage(waits.account.email, 'This is not the code'), 401)
        waiting.delete(uid)
        return signIn(waits.account, waits.loginType, 'mfa')
      }
      default:
        return showPage(res, providerPage(step as LoginType, whoCanSignIn()))
    }
  }
}

/** The app is the platform's own: it gets what it asks for without a question. */
async function consent(
  provider: Provider,
  details: Record<string, unknown>,
  { grantId, accountId }: { grantId?: string; accountId?: string },
  params: Record<string, unknown>,
) {
  const grant =
    (grantId && (await provider.Grant.find(grantId))) ||
    new provider.Grant({ accountId, clientId: String(params.client_id) })
  if (details.missingOIDCScope) grant.addOIDCScope((details.missingOIDCScope as string[]).join(' '))
  for (const [resource, scopes] of Object.entries(Object(details.missingResourceScopes)))
    grant.addResourceScope(resource, (scopes as string[]).join(' '))
  return { consent: { grantId: await grant.save() } }
}
