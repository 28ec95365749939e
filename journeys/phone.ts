import type { Page } from '@playwright/test'
import { playPhone, type RecordedPhone } from '../src/testing/recording'
import { authenticationData, inTheApp } from './signIn'

declare global {
  /** The phone that the page plays. */
  var recordedPhone: RecordedPhone
}

/** Opens the app as it runs on a phone, with somebody signed in; `recordedPhone` on the page plays its events. */
export async function signInOnPhone(
  page: Page,
  person: string,
  platform: 'ios' | 'android' = 'ios',
  tenantId?: string,
) {
  const vault = {
    'authentication-vault.authenticationData': await authenticationData(page, person),
    ...(tenantId && { 'authorisation-vault.currentTenantId': tenantId }),
  }
  await page.addInitScript(playPhone, { platform, vault, kept: { region: 'aus' } })
  await page.goto('/')
  await inTheApp(page)
}

/** Opens a page as a link in another app does; the app stays on. */
export async function openLink(phone: Page, path: string) {
  await phone.evaluate(async (url) => {
    await recordedPhone.heard('App', 'appUrlOpen')
    // What is still on screen of the page before is not looked for any more.
    for (const heading of document.querySelectorAll('h1, [role=heading]')) heading.ariaHidden = 'true'
    recordedPhone.play('App', 'appUrlOpen', { url })
  }, `https://groundtally.example${path}`)
}
