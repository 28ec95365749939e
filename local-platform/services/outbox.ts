import { html } from '../identity/html'
import { page } from '../identity/pages'
import type { Service } from '../http'
import type { Platform } from '../platform'

/** The e-mails that would have gone out, as a page for people and as JSON for everyone else; the newest first. */
export function outboxService(platform: Platform): Service {
  return ({ method, headers }) => {
    if (method !== 'GET') return undefined
    const mails = platform.outbox.toReversed()
    if (!headers.accept?.includes('text/html')) return { body: mails }
    const list = mails.map(
      ({ to, subject, body }) =>
        html`<article>
          <h2>${subject}</h2>
          <small>to ${to.join(', ')}</small>
          <p>${body}</p>
        </article>`,
    )
    const content = page('Outbox', mails.length ? html`${list}` : html`<p>No e-mails yet.</p>`)
    return { headers: { 'Content-Type': 'text/html; charset=utf-8' }, body: content.text }
  }
}
