/*
 * Plays a full device by making IndexedDB's put throw, and checks a worker in while offline. The
 * check-in has to show at once and, when writing works again, survive a reload.
 */
import { expect, test } from './app'
import { stored } from './deviceStorage'
import { signInToWork } from './workday'

test('a check-in that the full device can’t keep says so at once, and is kept once there is room', async ({
  page,
  context,
}) => {
  await page.clock.install()
  const checkIn = await signInToWork(page)
  await context.setOffline(true)
  await page.evaluate(() => {
    const { put } = IDBObjectStore.prototype
    IDBObjectStore.prototype.put = () => {
      throw new DOMException('The disk is full', 'QuotaExceededError')
    }
    Object.assign(window, { makeRoom: () => (IDBObjectStore.prototype.put = put) })
  })
  await checkIn.click()
  await page.locator('ion-modal').getByText('Formwork').click()
  await page.locator('ion-modal').getByRole('button', { name: 'Start' }).click()
  // Each write that fails says so.
  await expect(page.getByText('not enough space left on this device').first()).toBeVisible()
  await expect(page.getByTestId('checkOutButton')).toBeVisible()

  await page.evaluate('makeRoom()')
  // The page's clock is a played one, so ten seconds pass at once and the app's timers run. The
  // reload has to wait until the data is stored.
  await page.clock.fastForward(10_000)
  await expect.poll(async () => Object.keys(await stored(page))).toContain('graph_cache_recent')
  await page.reload()
  await expect(page.getByTestId('checkOutButton')).toBeVisible()
})
