import type { Page } from '@playwright/test'
import { expect, test } from './app'
import { stored } from './deviceStorage'
import { pictureFile } from './pictureFile'
import { inTheApp, signIn } from './signIn'
import { MIA, startWorkOffline } from './workday'

const save = (page: Page) => page.getByRole('button', { name: 'Save', exact: true }).click()

test('a worker keeps their picture and details up to date', async ({ page, platform }) => {
  const mia = platform.people.user('ridgeline', MIA)!
  const before = mia.picture
  await signIn(page, 'mia', { path: '/#/profile' })
  await page.getByText('Personal Information', { exact: true }).click()
  await page.getByLabel('First Name').fill('')
  await page.getByLabel('Mobile').fill('+61 (400) 000-000 x12')
  await save(page)
  await expect(page.getByText('Required.')).toBeVisible()
  await page.getByLabel('First Name').fill('Maria')

  const choose = (name = 'me.png') => page.getByLabel('Upload a file').setInputFiles(pictureFile(name))
  platform.fail({ path: '/storage', method: 'PUT', status: 500, times: 1 })
  await choose()
  await expect(page.getByText('Unable to upload to S3')).toBeVisible()
  await save(page)
  await expect(page.getByText('Details updated')).toBeVisible()
  expect(mia).toMatchObject({ firstName: 'Maria', phone: '+61 (400) 000-000 x12', picture: before })

  await choose()
  await expect(page.getByRole('button', { name: 'View profile picture' })).toBeVisible()
  await save(page)
  await expect.poll(() => mia.picture).toContain('me.png')
  // Nobody else has changed the first one.
  await choose('better.png')
  await save(page)
  await expect.poll(() => mia.picture).toContain('better.png')
  await page.reload()
  await expect(page.getByLabel('Mobile')).toHaveValue('+61 (400) 000-000 x12')
})

test('a worker says whose change counts where the office has changed the same', async ({
  page,
  platform,
}) => {
  const mia = platform.people.user('ridgeline', MIA)!
  await signIn(page, 'mia', { path: '/#/profile/mydetails' })
  await page.getByLabel('Mobile').fill('0400 111 111')
  mia.phone = '0400 222 222'
  mia.personal.usi = 'OFFICE'
  await save(page)
  await expect(page.getByText('Mobile: 0400 222 222')).toBeVisible()
  await page.getByRole('button', { name: 'Mine' }).click()
  await expect(page.getByText('Details updated')).toBeVisible()
  expect([mia.phone, mia.personal.usi]).toEqual(['0400 111 111', 'OFFICE'])
})

test('details that could not be read are not written over', async ({ page, platform }) => {
  await signIn(page, 'mia')
  platform.fail({ path: '/personal', status: 500 })
  await page.goto('/?again#/profile/mydetails')
  await inTheApp(page)
  await page.getByRole('button', { name: 'OK' }).click()
  await expect(page.getByRole('button', { name: 'Save' })).toHaveCount(0)
  platform.recover()
  await page.getByRole('button', { name: 'Retry' }).click()
  await expect(page.getByLabel('First Name')).toHaveValue('Mia')
})

test('Spanish at once, also after a reload and at the identity server', async ({ page, platform }) => {
  await signIn(page, 'mia', { path: '/#/profile' })
  await page.getByText('Language and Media').click()
  await page.getByText('Save photos to gallery').click()
  await page.locator('ion-select').click()
  await page.getByRole('radio', { name: 'Español' }).click()
  await expect(page.getByText('Idioma y fotos')).toBeVisible()
  const account = platform.people.accounts.find(({ fullName }) => fullName === 'Mia Torres')!
  await expect.poll(() => account.preferredLanguages).toEqual(['es'])
  await page.reload()
  await expect(page.getByText('Idioma y fotos')).toBeVisible()
  await expect(page.getByRole('switch')).toBeChecked()
})

test('a new password at the identity server takes the old one', async ({ page, platform }) => {
  const account = platform.people.accounts.find(({ fullName }) => fullName === 'Mia Torres')!
  await page.goto('/')
  const signingIn = page.waitForEvent('popup')
  await page.getByRole('button', { name: 'Login' }).click()
  await (await signingIn).getByText('Who can sign in here?').click()
  await (await signingIn).getByRole('button', { name: 'Mia Torres' }).click()
  await inTheApp(page)
  await page.locator('.user-avatar').first().click()
  const opening = page.waitForEvent('popup')
  await page.getByText('Account Login').click()
  const own = await opening
  const change = async (old: string, wanted: string) => {
    await own.getByLabel('Current password').fill(old)
    await own.getByLabel('New password').fill(wanted)
    await own.getByRole('button', { name: 'Change password' }).click()
  }
  await change('wrong', 'new-secret')
  await expect(own.getByText('The current password is wrong')).toBeVisible()
  await change('groundtally', 'short')
  expect(account.password).toBe('groundtally')
  await change('groundtally', 'new-secret')
  await expect(own.getByText('Your password has changed.')).toBeVisible()
  expect(account.password).toBe('new-secret')
})

test('a new password for those who sign in with the tenant’s own', async ({ page, platform }) => {
  for (const name of ['fusion_auth_login_killswitch', 'tenant_migrated_to_fusion_auth', 'auth_state_machine'])
    platform.setFlag(name, false)
  const told: string[] = []
  page.on('console', (message) => told.push(message.text()))
  await page.goto('/')
  await page.getByLabel('Client ID').fill('ridgeline')
  await page.getByLabel('Username').fill('mia')
  await page.getByLabel('Password').fill('groundtally')
  await page.getByRole('button', { name: 'Login' }).click()
  await page.locator('.user-avatar').first().click()
  await page.getByText('Account Login').click()

  const confirm = () => page.getByRole('button', { name: 'OK' }).click()
  const change = async (password: string, again = password) => {
    await page.getByLabel('New Password').fill(password)
    await page.getByLabel('Confirm Password').fill(again)
    await page.getByRole('button', { name: 'Update', exact: true }).click()
    await confirm()
  }
  await change('1234567')
  await expect(page.getByText('Password must be at least 8 characters long.')).toHaveCount(2)
  await change('12345678', '12345679')
  await expect(page.getByText('Passwords do not match.')).toBeVisible()
  expect(platform.arrived('updateOwnPassword')).toEqual([])

  const refusal = [{ data: null, errors: [{ message: 'Used before' }] }]
  platform.fail({ operation: 'updateOwnPassword', status: 200, body: refusal, times: 1 })
  await change('very-secret')
  await confirm()
  await expect(page.getByText('Used before')).toBeVisible()
  await confirm()
  await change('very-secret')
  await expect(page.getByText('Your password has been updated.')).toBeVisible()
  await confirm()
  await expect(page.getByText('Personal Information', { exact: true })).toBeVisible()
  expect(told.join()).not.toContain('very-secret')
})

test('a reset waits for work on its way, names what would be lost, and leaves nothing of it', async ({
  page,
  platform,
  context,
}) => {
  const checkIn = await startWorkOffline(page)

  const refusal = { data: null, errors: [{ message: 'The site is closed' }] }
  platform.fail({ operation: 'saveDailyLogTimesheet', delay: 8000, status: 200, body: refusal })
  await context.setOffline(false)
  await page.locator('.user-avatar').first().click()
  const reset = page.getByText('Reset Application')
  await expect.poll(() => platform.arrived('saveDailyLogTimesheet').length).toBe(1)
  await reset.click()
  await expect(page.getByText('disabled while syncing')).toBeVisible()

  await expect(async () => {
    await reset.click()
    await expect(page.getByText('1 change has not been sent yet.')).toBeVisible({ timeout: 500 })
  }).toPass()
  await page.getByRole('button', { name: 'OK' }).click()
  await expect(checkIn).toBeVisible()
  expect((await stored(page))['offline.graphQueue'] ?? []).toEqual([])
})
