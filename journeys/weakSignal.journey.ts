import { expect, test } from './app'
import { signIn } from './signIn'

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
