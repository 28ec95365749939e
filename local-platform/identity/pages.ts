/*
 * Builds the sign-in pages as `Html` values and sends nothing itself. `page` puts a title and a
 * body into the shared layout, and the sign-in, provider and code pages fill it with forms that
 * post a `step` field, by which the receiver can tell what was chosen. The list of people is
 * shared by the sign-in page and the provider page. Names, addresses and errors go through `html`,
 * which escapes them.
 */
import type { LoginType } from '../people'
import { html, type Html } from './html'

/**
 * Made with `html` so that `page` inserts it as it stands. As a plain string its quotes would be
 * escaped, and since browsers decode no entities inside a style element, selectors such as
 * `[role='alert']` would break.
 */
const STYLE = html`<style>
  * {
    box-sizing: border-box;
  }
  html {
    background: #0d121d;
  }
  body {
    margin: 0;
    min-height: 100vh;
    padding: 48px 24px;
    color: #fff;
    background: linear-gradient(#242e42, #0d121d);
    font:
      16px/1.5 Montserrat,
      system-ui,
      sans-serif;
  }
  main {
    max-width: 400px;
    margin: 0 auto;
  }
  h1 {
    margin: 0 0 8px;
    font-size: 28px;
    line-height: 1.2;
  }
  form {
    display: grid;
    gap: 16px;
    margin: 24px 0;
  }
  label {
    display: grid;
    gap: 4px;
    font-size: 14px;
    color: #bdc0c6;
  }
  input {
    padding: 12px;
    border: 1px solid #666d7b;
    border-radius: 4px;
    background: #fff;
    color: #212121;
    font: inherit;
  }
  button,
  .button {
    display: block;
    width: 100%;
    min-height: 48px;
    padding: 11px 16px;
    border: 1px solid #007af5;
    border-radius: 4px;
    background: #007af5;
    color: #fff;
    font: inherit;
    font-weight: 600;
    text-align: center;
    text-decoration: none;
    cursor: pointer;
  }
  button.quiet {
    border-color: #666d7b;
    background: transparent;
  }
  button.person {
    text-align: left;
    font-weight: 400;
    border-color: #666d7b;
    background: transparent;
  }
  button.person small {
    display: block;
    color: #bdc0c6;
  }
  :focus-visible {
    outline: 3px solid #4da2f8;
    outline-offset: 2px;
  }
  [role='alert'] {
    margin: 16px 0;
    padding: 12px 16px;
    border-radius: 4px;
    background: #ffcdc2;
    color: #a91310;
  }
  [role='status'] {
    margin: 16px 0;
    padding: 12px 16px;
    border-radius: 4px;
    background: #b5f3e7;
    color: #0d121d;
  }
  summary {
    padding: 12px 0;
    cursor: pointer;
  }
  a {
    color: #4da2f8;
  }
</style>`

/**
 * Without a `body` only the heading appears. The head and body tags are left to the browser, which
 * adds them while parsing, so the `body` styles still apply.
 */
export function page(title: string, body?: Html): Html {
  return html`<!doctype html>
    <html lang="en">
      <meta charset="utf-8" />
      <meta name="viewport" content="width=device-width, initial-scale=1" />
      <title>${title}</title>
      ${STYLE}
      <main>
        <h1>${title}</h1>
        ${body}
      </main>
    </html>`
}

/**
 * Gives undefined for a missing or empty text, which `html` prints as nothing, so callers can pass
 * an optional error straight in.
 */
export const alert = (text: string | undefined) => (text ? html`<p role="alert">${text}</p>` : undefined)

interface Person {
  email: string
  name: string
  story: string
}

/**
 * Each entry becomes a button on the sign-in page, with its key as the `step` that is posted.
 * Partial, because a login type such as `PASSWORD` has no company behind it.
 */
const providers: Partial<Record<LoginType, string>> = { GOOGLE: 'Google', APPLE: 'Apple' }

/**
 * `email` and `error` allow the page to be shown again after a refused attempt, with the address
 * already filled in.
 */
export function signInPage(people: Person[], email = '', error?: string): Html {
  // "Sign in" must stay the first button, since browsers press the first one on Enter. The others
  // need `formnovalidate`, or the empty required fields would hold them back.
  return page(
    'Sign in',
    html`<p>to Groundtally</p>
      ${alert(error)}
      <form method="post">
        <label
          >E-mail
          <input name="email" type="email" autocomplete="username" value="${email}" required autofocus
        /></label>
        <label
          >Password <input name="password" type="password" autocomplete="current-password" required
        /></label>
        <button name="step" value="password">Sign in</button>
        ${Object.entries(providers).map(
          ([type, name]) =>
            html`<button class="quiet" name="step" value="${type}" formnovalidate>
              Continue with ${name}
            </button>`,
        )}
        <button class="quiet" name="step" value="cancel" formnovalidate>Cancel</button>
      </form>
      <details>
        <summary>Who can sign in here?</summary>
        ${choice(people)}
      </details>`,
  )
}

/** Stands in for another company's sign-in page: choosing is enough. */
export function providerPage(type: LoginType, people: Person[]): Html {
  return page(
    `${providers[type]}`,
    html`<p>Choose an account to continue to Groundtally.</p>
      ${choice(people, type)}`,
  )
}

/** Each person with one tap. */
function choice(people: Person[], type: LoginType = 'PASSWORD'): Html {
  // A browser sends only the button that was pressed, so the hidden fields are the same for
  // everyone and the button adds the `email`. Choosing Grace on the Google page posts
  // `loginType=GOOGLE`, `step=person` and her address.
  return html`<form method="post">
    <input type="hidden" name="loginType" value="${type}" />
    <input type="hidden" name="step" value="person" />
    ${people.map(
      ({ email, name, story }) =>
        html`<button class="person" name="email" value="${email}">${name}<small>${story}</small></button>`,
    )}
  </form>`
}

/**
 * The code field is a text field with a numeric keyboard: a number field could lose the leading
 * zeros of a code such as 004217.
 */
export function codePage(email: string, error?: string): Html {
  return page(
    'Enter your code',
    html`<p>We have sent a code to ${email}.</p>
      ${alert(error)}
      <form method="post">
        <label
          >Code <input name="code" inputmode="numeric" autocomplete="one-time-code" required autofocus
        /></label>
        <button name="step" value="code">Continue</button>
        <button class="quiet" name="step" value="cancel" formnovalidate>Cancel</button>
      </form>
      <p>In this local platform e-mails go to the <a href="/outbox" target="_blank">outbox</a>.</p>`,
  )
}
