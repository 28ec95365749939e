import { expect, type Page } from '@playwright/test'
import { Visitor } from '../local-platform/identity/visitor'
import { keep } from './deviceStorage'

interface WhereTo {
  /** Which tenant to work in, for people who have several. */
  tenantId?: string
  /** The page to open first. */
  path?: string
}

/**
 * Opens the app with somebody signed in, by first name: `signIn(page, 'mia')`. The sign-in is put into the browser as
 * the app itself would have kept it, which is faster than the pages of the identity server.
 */
export async function signIn(page: Page, person: string, { tenantId, path = '/' }: WhereTo = {}) {
  await keep(page, {
    authenticationData: await authenticationData(page, person),
    currentTenantId: tenantId,
  })
  await page.goto(path)
  await inTheApp(page)
}

/** The record of a sign-in, as the app keeps it. */
export async function authenticationData(page: Page, person: string) {
  await page.goto('/flags')
  const tokens = await new Visitor(new URL(page.url()).origin).signIn(`${person}@example.com`)
  const claims = JSON.parse(Buffer.from(tokens.access_token.split('.')[1]!, 'base64url').toString())
  return {
    accessToken: tokens.access_token,
    refreshToken: tokens.refresh_token,
    idToken: tokens.id_token,
    userid: claims.sub,
    loginAuthenticationType: claims.authenticationType,
    loginHasMFAEnabled: claims.hasMFAEnabled,
    mfaMethods: [],
    languagePreferenceChanged: false,
  }
}

/** The app itself is on screen, no sign-in page and no loader. */
export async function inTheApp(page: Page) {
  await expect(page.locator('.main-shell')).toBeVisible()
}

export const loginButton = (page: Page) => page.getByRole('button', { name: 'Login', exact: true })

/** Taps "Login" and gives the identity server's window. */
export async function openSignIn(page: Page) {
  const [popup] = await Promise.all([page.waitForEvent('popup'), loginButton(page).click()])
  return popup
}

/** Goes the whole way from the landing page, by full name. */
export async function signInAs(page: Page, name: string, provider?: string) {
  const popup = await openSignIn(page)
  if (provider) await popup.getByRole('button', { name: provider }).click()
  else await popup.getByText('Who can sign in here?').click()
  await popup.getByRole('button', { name }).click()
}
