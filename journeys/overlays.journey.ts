import type { Page } from '@playwright/test'
import { expect, test } from './app'
import { signIn } from './signIn'

/** One of each kind that a tap outside closes: the page that it is on, and how it is opened there. */
const overlays: [kind: string, path: string, open: (page: Page) => Promise<void>][] = [
  ['an app-wide question', '/profile', (page) => page.getByText('Reset Application').click()],
  ['a sheet of buttons', '/profile', (page) => page.getByTestId('add-button').click()],
  ['a sheet', '/profile', (page) => page.getByRole('button', { name: 'Ridgeline Civil' }).last().click()],
  ['a calendar', '/shifts', (page) => page.locator('.day-picker-date').click()],
]

for (const look of ['md', 'ios']) {
  test(`whatever lies over a page closes by a tap outside and by going back, and opens again (${look})`, async ({
    page,
  }) => {
    const overlay = page.locator('ion-modal, ion-action-sheet').filter({ visible: true })
    await signIn(page, 'sam', { tenantId: 'ridgeline', path: `/?ionic:mode=${look}#/menu` })
    for (const [kind, path, open] of overlays) {
      await page.getByTestId('home-button').click()
      if (path === '/profile') await page.getByRole('button', { name: 'Profile' }).click()

      await open(page)
      await expect(overlay, kind).toHaveCount(1)
      // One that is still sliding in doesn't take it.
      await expect(async () => {
        await page.mouse.click(195, 8)
        await expect(overlay, kind).toHaveCount(0, { timeout: 1000 })
      }).toPass()

      await open(page)
      await expect(overlay, kind).toHaveCount(1)
      await page.goBack()
      await expect(overlay, kind).toHaveCount(0)
      await expect(page).toHaveURL(new RegExp(`#${path}$`))

      await open(page)
      await expect(overlay, kind).toHaveCount(1)
      await overlay.getByRole('button', { name: 'Cancel' }).click()
      await expect(overlay, kind).toHaveCount(0)
    }
  })
}

test('the sheet that led to another page is gone on the way back', async ({ page }) => {
  await signIn(page, 'mia')
  await page.getByTestId('add-button').click()
  await page.locator('ion-action-sheet').getByText('Add Timesheet').click()
  await expect(page).toHaveURL(/#\/timesheet\/new/)
  await page.getByRole('button', { name: 'Back', exact: true }).click()
  await expect(page.getByTestId('bar')).toBeVisible()
  // Long enough for a sheet to come.
  await page.waitForTimeout(600)
  await expect(page.locator('ion-action-sheet').filter({ visible: true })).toHaveCount(0)
})
