/*
 * Gives the device an older stored version, and checks that the news appears after a reload and
 * stays away once confirmed.
 */
import { expect, test } from './app'
import { keep } from './deviceStorage'
import { inTheApp, signIn } from './signIn'

test('after an update the user is told what is new, once', async ({ page }) => {
  await signIn(page, 'mia')
  await keep(page, { local_db_version: '5.20.0' })
  await page.reload()
  const news = page.getByRole('heading', { name: "What's new?" })
  await expect(news).toBeVisible()
  await expect(page.getByText('in the main menu have been moved')).toBeVisible()
  await page.getByRole('button', { name: 'OK' }).click()
  await expect(news).toBeHidden()
  await page.reload()
  // On a page that is still loading, the check for hidden news would pass too early.
  await inTheApp(page)
  await expect(news).toBeHidden()
})
