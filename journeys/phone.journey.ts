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
