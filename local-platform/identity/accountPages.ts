/*
 * Serves the account pages as plain HTML forms: the provider's browser session gives the account,
 * the posted fields are read, and one request both applies a change and shows the result. Changes
 * are written straight onto the `Account` object that `people` returned. Codes that wait to be
 * confirmed live in a map made once per `accountPages` call, so the request that sends a code and
 * the one that confirms it must reach the same handler.
 */
import type { IncomingMessage, ServerResponse } from 'node:http'
import type { Provider } from 'oidc-provider'
import { readBody } from '../http'
import type { Account } from '../people'
import type { Platform } from '../platform'
import { html, type Html } from './html'
import { alert, page } from './pages'
import { sendCode, type SentCode } from './secondFactor'
import { showPage } from './show'

const LANGUAGES: Record<string, string> = { en: 'English', es: 'Español', fr: 'Français' }

/** "/account/" and "/account/two-factor/", for whoever is signed in in this browser. */
export function accountPages(platform: Platform, provider: Provider) {
  // Keyed by account id, so an account has at most one waiting code: sending another replaces the
  // earlier one together with its tries.
  const codes = new Map<string, SentCode>()

  return async (req: IncomingMessage, res: ServerResponse, url: URL) => {
    const session = await provider.Session.get(provider.createContext(req, res))
    const account = platform.people.account(session.accountId ?? '')
    if (!account) {
      const text = html`<p>Nobody is signed in here. Open the app and sign in again.</p>`
      return showPage(res, page('Your account', text), 401)
    }
    // For a GET the form is empty, so no step below matches and the page is only shown.
    const form = new URLSearchParams(req.method === 'POST' ? (await readBody(req)).toString('utf8') : '')
    return url.pathname.includes('/two-factor')
      ? showPage(res, twoFactor(platform, codes, account, url, form))
      : showPage(res, overview(account, form))
  }
}

function overview(account: Account, form: URLSearchParams): Html {
  let told: Html | undefined
  // Asks `has` rather than `get`, so that an empty new password still reaches the checks and gets
  // an answer.
  if (form.has('newPassword')) told = changePassword(account, form)
  const { fullName, email, preferredLanguages, twoFactorMethods } = account
  // Without a preferred language the page says English; a language code that `LANGUAGES` lacks
  // shows as nothing, since `html` drops undefined.
  return page(
    'Your account',
    html`<p>${fullName}<br />${email}<br />${LANGUAGES[preferredLanguages[0] ?? 'en']}</p>
      ${told}
      <form method="post">
        <label
          >Current password <input name="password" type="password" autocomplete="current-password" required
        /></label>
        <label
          >New password
          <input name="newPassword" type="password" autocomplete="new-password" minlength="8" required
        /></label>
        <button>Change password</button>
      </form>
      <p>Second factor: ${twoFactorMethods.length ? 'a code by e-mail' : 'none'}</p>
      <a class="button" href="two-factor/">Second factor</a>`,
  )
}

function changePassword(account: Account, form: URLSearchParams): Html | undefined {
  const wanted = form.get('newPassword') ?? ''
  if (form.get('password') !== account.password) return alert('The current password is wrong')
  // The form's `minlength` binds only the browser, so the length is checked again here: 7
  // characters are refused, 8 pass. Nothing is written before both checks are through.
  if (wanted.length < 8) return alert('The new password needs 8 characters or more')
  account.password = wanted
  return html`<p role="status">Your password has changed.</p>`
}

/**
 * Applies the posted step first, then picks the page from the state that results: a factor is set,
 * a code is waiting, or neither.
 */
function twoFactor(
  platform: Platform,
  codes: Map<string, SentCode>,
  account: Account,
  url: URL,
  form: URLSearchParams,
): Html {
  const needed = url.searchParams.get('error_code') === 'MFA_REQUIREMENT_NOT_MET'
  if (form.get('step') === 'remove') account.twoFactorMethods = []
  if (form.get('step') === 'start') codes.set(account.id, sendCode(platform, account))
  const sent = codes.get(account.id)
  // `stillValid` has to come before `fits`, which uses up a try. At the fifth try one is left, so
  // `stillValid` holds and `fits` may still match while counting down to 0; the other way round a
  // right fifth code would fail.
  const confirmed = form.get('step') === 'confirm' && sent?.stillValid() && sent.fits(form.get('code'))
  if (confirmed) {
    codes.delete(account.id)
    account.twoFactorMethods = [{ id: `email-${account.id}`, method: 'email' }]
  }

  if (account.twoFactorMethods.length)
    return page(
      'Second factor',
      html`<p role="status">You sign in with a code by e-mail.</p>
        ${
          url.searchParams.get('redirectTo') === 'APP'
            ? html`<a class="button" href="/">Back to the app</a>`
            : html`<p>You can close this window.</p>`
        }
        <form method="post"><button class="quiet" name="step" value="remove">Turn it off</button></form>`,
    )
  // A `confirm` that gets this far has failed, because a successful one returns from the branch
  // above.
  if (codes.has(account.id))
    return page(
      'Second factor',
      html`<p>We have sent a code to ${account.email}.</p>
        ${form.get('step') === 'confirm' && alert('This is not the code')}
        <form method="post">
          <label
            >Code <input name="code" inputmode="numeric" autocomplete="one-time-code" required autofocus
          /></label>
          <button name="step" value="confirm">Turn it on</button>
          <button class="quiet" name="step" value="start" formnovalidate>Send another code</button>
        </form>
        <p>In this local platform e-mails go to the <a href="/outbox" target="_blank">outbox</a>.</p>`,
    )
  return page(
    'Second factor',
    html`${needed && alert('Your workspace asks for a second factor.')}
      <p>After your password you will type a code that we send to ${account.email}.</p>
      <form method="post"><button name="step" value="start">Set it up</button></form>`,
  )
}
