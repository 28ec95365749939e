import { expect, test } from './app'
import { cameraSees } from './qrFilm'
import { signIn } from './signIn'

const codes = ['https://example.com/menu', '{"action":"scan_asset","payload":{"id":205}}']
test.use(await cameraSees(codes, 4))

test('a strange code is said to be one, and the next one opens its asset', async ({ page }) => {
  await signIn(page, 'mia', { path: '/#/scanner' })
  await expect(page.getByText('Invalid QR code.')).toBeVisible()
  await page.getByRole('button', { name: 'Ok' }).click()
  await expect(page).toHaveURL(/#\/myitems\/asset\/205\/details/)
  await expect(page.getByText('Concrete pump truck')).toBeVisible()
  await expect(page.locator('video')).toBeHidden()
})
