import { expect, test } from './app'
import { cameraSees } from './qrFilm'
import { signIn } from './signIn'

const codes = ['https://example.com/menu', '{"action":"scan_asset","payload":{"id":42}}']
test.use(await cameraSees(codes, 4))

test('a strange code is said to be one, and the next one opens its asset', async ({ page }) => {
  await signIn(page, 'mia', { path: '/#/scanner' })
  await expect(page.getByText('Invalid QR code.')).toBeVisible()
  await page.getByRole('button', { name: 'Ok' }).click()
  await expect(page).toHaveURL(/#\/myitems\/asset\/42\/details/)
  await expect(page.locator('video')).toBeHidden()
})
