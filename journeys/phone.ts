import type { Page } from '@playwright/test'
import { playPhone, type RecordedPhone } from '../src/testing/recording'
import { authenticationData, inTheApp } from './signIn'

declare global {
  /** The phone that the page plays. */
  var recordedPhone: RecordedPhone
}

/** Opens the app as it runs on a phone, with somebody signed in; `recordedPhone` on the page plays its events. */
export async function signInOnPhone(page: Page, person: string, platform: 'ios' | 'android' = 'ios') {
  const vault = { 'authentication-vault.authenticationData': await authenticationData(page, person) }
  await page.addInitScript(playPhone, { platform, vault, kept: { region: 'aus' } })
  await page.goto('/')
  await inTheApp(page)
}
