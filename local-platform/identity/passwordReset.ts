/*
 * Lets someone choose a new password through an e-mailed link. `sendPasswordReset` stores a random
 * key with the account id and an end time in `platform.passwordResets` and puts the link into the
 * outbox; `passwordPage` takes the key from the path and looks it up in the same map. The key
 * alone connects the two, so the page asks for neither a session nor the old password.
 */
import { randomBytes } from 'node:crypto'
import type { IncomingMessage, ServerResponse } from 'node:http'
import { readBody } from '../http'
import type { Platform } from '../platform'
import { html } from './html'
import { alert, page } from './pages'
import { showPage } from './show'

const LIFETIME_MS = 60 * 60 * 1000

/** Sends a link to whoever has the name at this tenant, and nothing to anyone else: the caller can't tell which. */
export function sendPasswordReset(platform: Platform, clientId: string, username: string) {
  const tenant = platform.people.tenant(clientId)
  const user = tenant && platform.people.userNamed(tenant.id, username)
  const account = platform.people.account(user?.accountId ?? '')
  if (!account) return
  // 24 bytes become 32 characters without a slash or padding, so the key stays whole as the last
  // part of the path.
  const key = randomBytes(24).toString('base64url')
  platform.passwordResets.set(key, { accountId: account.id, until: Date.now() + LIFETIME_MS })
  platform.outbox.push({
    to: [account.email],
    subject: 'Reset your password',
    body: `Choose a new password: ${platform.origin}/identity/password/${key}`,
  })
}

/** The page behind the link, good for one new password. */
export function passwordPage(platform: Platform) {
  return async (req: IncomingMessage, res: ServerResponse, url: URL) => {
    const key = url.pathname.split('/').pop() ?? ''
    const reset = platform.passwordResets.get(key)
    // Checked again on each request, so a form opened in time but sent after the hour is refused.
    const account = reset && reset.until > Date.now() && platform.people.account(reset.accountId)
    if (!account) return showPage(res, page('New password', alert('This link is no longer valid.')), 404)

    const form = new URLSearchParams(req.method === 'POST' ? (await readBody(req)).toString('utf8') : '')
    const wanted = form.get('newPassword')
    // The key is deleted only once a password is set: one that is too short leaves the link
    // usable.
    if (wanted && wanted.length >= 8) {
      account.password = wanted
      platform.passwordResets.delete(key)
      return showPage(res, page('New password', html`<p role="status">Your password has changed.</p>`))
    }
    return showPage(
      res,
      page(
        'New password',
        html`${wanted ? alert('The new password needs 8 characters or more') : undefined}
          <form method="post">
            <label
              >New password
              <input name="newPassword" type="password" autocomplete="new-password" minlength="8" required
            /></label>
            <button>Save</button>
          </form>`,
      ),
    )
  }
}
