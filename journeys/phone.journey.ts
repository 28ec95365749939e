import { expect, test } from './app'
import { signInOnPhone } from './phone'

test('on a phone the app uses its abilities and keeps its secrets in the vault', async ({ page }) => {
  await signInOnPhone(page, 'mia', 'android')
  const calls = await page.evaluate(() => recordedPhone.calls)
  const named = (name: string) => calls.filter((call) => call.name === name).map((call) => call.options)
  expect(named('SplashScreen.hide')).toHaveLength(1)
  expect(named('StatusBar.setBackgroundColor')).not.toEqual([])
  const preferences = named('Preferences.set') as { key: string; value: string }[]
  expect(preferences.map(({ key }) => key)).toEqual(expect.arrayContaining(['region', 'user', 'settings']))
  expect(preferences.map(({ key }) => key)).not.toContain('jwt')
  const secrets = named('SecureStorage.internalSetItem') as { prefixedKey: string }[]
  expect(secrets.map(({ prefixedKey }) => prefixedKey)).toContain('capacitor-storage_session-vault.jwt')
})

test('on its side a phone covers nothing of the app with its camera', async ({ page }) => {
  const inset = 47
  const phone = await page.context().newCDPSession(page)
  // The tool's own types don't know it yet.
  await phone.send(
    'Emulation.setSafeAreaInsetsOverride' as never,
    { insets: { left: inset, right: inset } } as never,
  )
  await page.setViewportSize({ width: 844, height: 390 })
  await signInOnPhone(page, 'mia')
  const inSight = { x: inset, width: 844 - 2 * inset }
  expect(await page.locator('.main-shell').boundingBox()).toMatchObject(inSight)
  await page.getByTestId('check-in-button').first().click()
  const sheet = page.locator('ion-modal').filter({ hasText: 'Select Activity' })
  await expect(sheet).toBeVisible()
  expect(await sheet.boundingBox()).toMatchObject(inSight)
})
