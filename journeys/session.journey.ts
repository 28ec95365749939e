import type { Page } from '@playwright/test'
import { expect, test } from './app'
import { keep, stored } from './deviceStorage'
import { signInOnPhone } from './phone'
import { inTheApp, signIn, signInAs } from './signIn'

const openProfile = (page: Page) => page.locator('.user-avatar').first().click()

/** Everything that the app keeps in this browser. */
const kept = async (page: Page) =>
  JSON.stringify([await stored(page), await page.evaluate(() => ({ ...localStorage }))])

test('a change of tenant brings the other’s name, settings and words, and stays', async ({
  page,
  platform,
}) => {
  const words = { Timesheets: 'Day Sheets', timesheets: 'day sheets' }
  platform.setSetting('harbour', 'language_bundle', JSON.stringify(words))
  platform.setSetting('harbour', 'mobile_menu_hide_forms', 1)
  await signIn(page, 'sam', { tenantId: 'ridgeline' })
  await openProfile(page)
  await page.getByRole('button', { name: 'Ridgeline Civil' }).click()
  await page.getByText('Harbour & Sons').click()

  const isHarbour = async () => {
    await expect(page.getByText('Submit your day sheets.')).toBeVisible()
    await expect(page.getByText('Submit forms assigned to you.')).toHaveCount(0)
  }
  await isHarbour()
  await openProfile(page)
  await expect(page.getByRole('button', { name: 'Harbour & Sons' })).toBeVisible()
  await page.goto('/')
  await inTheApp(page)
  await isHarbour()
})

test('after a logout nothing of the worker is left for whoever signs in next', async ({
  page,
  context,
  platform,
}) => {
  await signIn(page, 'mia')
  const otherTab = await context.newPage()
  await otherTab.goto('/')
  await inTheApp(otherTab)
  await expect.poll(() => kept(page)).toContain('Torres')
  await openProfile(page)
  await page.getByRole('button', { name: 'Log Out' }).click()
  await expect(page.getByText('Hey there!')).toBeVisible()
  await expect(otherTab.getByText('Hey there!')).toBeVisible()
  // The tenants and the flags of a device outlive its users.
  expect(await kept(page)).not.toMatch(/Torres|accessToken|refreshToken/)

  platform.requests.arrived.length = 0
  await signIn(page, 'noah')
  await openProfile(page)
  await expect(page.getByText('Noah Webb')).toBeVisible()
  const senders = platform.requests.arrived.flatMap(({ headers }) => headers.authorization ?? [])
  const ids = senders.map((header) => JSON.parse(atob(header.split('.')[1]!)).user_id as unknown)
  expect(new Set(ids.filter(Boolean).map(Number))).toEqual(new Set([13]))
})

test('a sign-in link leaves nothing of whoever was signed in', async ({ page, platform }) => {
  await signIn(page, 'mia')
  const hasLists = async () => (await kept(page)).includes('Incident report')
  await expect.poll(hasLists).toBe(true)
  const avatar = (name: string) => page.locator('.user-avatar').getByAltText(name)
  const follow = async (mail: number) =>
    page.goto(`/?${mail}#/login/sso/aus/${await platform.tokenOf('ridgeline', 13)}`)
  await page.goto('/?expired#/login/sso/aus/token')
  await expect(page.getByText('Unauthorised')).toBeVisible()
  await page.getByRole('button', { name: 'OK' }).click()
  await expect(avatar('Mia Torres')).toBeVisible()
  await follow(1)
  await page.getByRole('button', { name: 'Cancel' }).click()
  await expect(avatar('Mia Torres')).toBeVisible()
  expect(await kept(page)).toContain('refreshToken')

  await follow(2)
  await page.getByRole('button', { name: 'Continue' }).click()
  const noah = avatar('Noah Webb')
  await expect(noah).toBeVisible()
  expect(await kept(page)).not.toContain('refreshToken')
  await expect.poll(hasLists).toBe(true)
  // Back in the foreground.
  await page.evaluate(() => document.dispatchEvent(new Event('visibilitychange')))
  await page.waitForTimeout(4000)
  await expect(noah).toBeVisible()
  await page.goto('/')
  await expect(noah).toBeVisible()
})

test('a sign-in link counts also when the sign-in before it is given up meanwhile', async ({
  page,
  platform,
}) => {
  // At its next start the phone that is played has a sign-in without a tenant, which is given up.
  await signInOnPhone(page, 'mia')
  platform.fail({ path: '/login/sso', delay: 3000 })
  await page.goto(`/?mail#/login/sso/aus/${await platform.tokenOf('ridgeline', 13)}`)
  await expect(page.locator('.user-avatar').getByAltText('Noah Webb')).toBeVisible()
  await openProfile(page)
  await page.getByRole('button', { name: 'Log Out' }).click()
  await expect(page.getByLabel('Client ID')).toBeVisible()
  await expect(page.getByText('Unable to log into your account.')).toHaveCount(0)
})

test('whoever signs in while nobody says where they work is offered no workspace of others', async ({
  page,
  platform,
}) => {
  await signIn(page, 'sam', { tenantId: 'ridgeline' })
  await openProfile(page)
  await page.getByRole('button', { name: 'Log Out' }).click()
  platform.fail({ path: '/auth/tenants', status: 500 })
  await signInAs(page, 'Noah Webb')
  await expect(page.getByText('Ridgeline Civil')).toBeVisible()
  await expect(page.getByText('Harbour & Sons')).toHaveCount(0)
})

test('a phone reminds nobody of the shifts of whoever was here before', async ({ page, platform }) => {
  await signInOnPhone(page, 'mia')
  const reminder = {
    notificationId: 77,
    allocationId: 1,
    type: 'checkIn',
    allocationDate: '',
    scheduledAt: 1,
  }
  // Where no app runs that would write there as well.
  await page.goto('/flags')
  await keep(page, { local_notifications: [reminder] })
  await page.goto(`/?mail#/login/sso/aus/${await platform.tokenOf('ridgeline', 13)}`)
  await expect(page.locator('.user-avatar').getByAltText('Noah Webb')).toBeVisible()
  const cancelled = () => page.evaluate(() => recordedPhone.callsOf('LocalNotifications.cancel'))
  await expect.poll(cancelled).toEqual([{ notifications: [{ id: 77 }] }])
})
