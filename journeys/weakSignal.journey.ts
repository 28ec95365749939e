import { expect, test } from './app'
import { signIn } from './signIn'
import { allocations, work } from './workday'

test('what a first sign-in could not get comes as soon as anything gets through', async ({
  page,
  platform,
}) => {
  for (const operation of ['getSettings', 'offlineFormCache'])
    platform.fail({ operation, noAnswer: 'unsent', times: 1 })
  await signIn(page, 'mia')
  await expect(page.getByTestId('check-in-button').first()).toBeVisible()
  await expect.poll(() => platform.arrived('offlineFormCache').length).toBe(2)
  expect(platform.arrived('offlineMaterialCache').length).toBe(1)

  await page.context().setOffline(true)
  await page.getByTestId('menu-button').click()
  await page.getByText('Submit forms assigned to you.').click()
  await expect(page.getByText('5 forms found')).toBeVisible()
})

test('what nobody answered for a while shows by itself once there are answers again, on My Day and in the older lists', async ({
  page,
  platform,
}) => {
  await signIn(page, 'mia')
  await expect(page.getByTestId('check-in-button').first()).toBeVisible()
  const silence = { path: '/services/', noAnswer: 'unsent' } as const
  platform.fail(silence)
  await page.goto('/?again')
  const { shifts } = work(platform)
  const { id, startAt } = shifts.need(allocations(platform)[0]!.shiftId)
  shifts.change(id, { startAt: startAt.replace(/T..:../, 'T05:17') })
  await page.waitForTimeout(5000)
  platform.recover()
  await expect(page.getByText('5:17').first()).toBeVisible()

  platform.fail(silence)
  await page.getByTestId('menu-button').click()
  await page.getByText('Submit forms assigned to you.').click()
  await page.getByTestId('store-dialog').getByRole('button', { name: 'OK' }).click()
  await expect(page.getByText('5 forms found')).toHaveCount(0)
  platform.recover()
  await expect(page.getByText('5 forms found')).toBeVisible()
})
