/*
 * Two journeys queue a timesheet without a connection, have the platform refuse its save, and
 * check how the worker hears of it. In the first the shift is over before the connection returns,
 * so the refusal becomes a failed item that can be discarded; in the second the clock still runs
 * and the refusal appears beside it. Both set up the failure before going online, since the
 * waiting save may leave at once.
 */
import { expect, test } from './app'
import { startWorkOffline } from './workday'

test('what the server refuses is told to the worker, who gives it up and can work on the shift again', async ({
  page,
  platform,
  context,
}) => {
  const checkIn = await startWorkOffline(page)
  await page.getByTestId('checkOutButton').click()
  await expect(page).toHaveURL(/#\/timesheet\//)
  await expect(page.getByText('successfully checked out of')).toBeHidden()
  await page.getByRole('button', { name: 'Back', exact: true }).click()

  const errors = [{ message: 'The site is closed' }]
  // The status is 200: the refusal stands only in the `errors` of the body, so the app has to look
  // there and not at the HTTP status.
  platform.fail({ operation: 'saveDailyLogTimesheet', status: 200, body: { data: null, errors } })
  await context.setOffline(false)
  const banner = page.getByText('1 item failed to sync when you came back online.')
  await expect(banner).toBeVisible()
  await banner.click()
  const list = page.locator('ion-modal').filter({ hasText: '1 item failed to sync' })
  await expect(list.getByText(/^Saving timesheet/)).toBeVisible()
  await expect(list.getByText('The site is closed')).toBeVisible()
  await list.getByRole('button', { name: 'Discard' }).click()
  await page.getByRole('button', { name: 'Cancel' }).click()
  await expect(banner).toBeAttached()
  await list.getByRole('button', { name: 'Discard' }).click()
  await expect(page.getByText('Are you sure you want to delete the Timesheet')).toBeVisible()
  await page.getByRole('button', { name: 'Delete' }).click()
  await expect(list).toBeHidden()
  await expect(banner).toBeHidden()
  await expect(checkIn).toBeVisible()
})

test('a check-in that the server refuses is told at once, with the reason, while its clock runs', async ({
  page,
  platform,
  context,
}) => {
  await startWorkOffline(page)
  await expect(page.getByTestId('running-timesheet')).toBeVisible()

  const errors = [{ message: 'The site is closed' }]
  platform.fail({ operation: 'saveDailyLogTimesheet', status: 200, body: { data: null, errors } })
  await context.setOffline(false)
  const refused = page.getByTestId('refused-timesheet')
  await expect(refused).toContainText('The site is closed')
  await expect(page.getByTestId('running-timesheet')).toBeVisible()
  // The platform stops refusing here, so the reason on the next page has to be the one the app
  // already received.
  platform.recover()
  await refused.click()
  await expect(page).toHaveURL(/#\/timesheet\/new\//)
  await expect(page.getByText('The site is closed')).toBeVisible()
})
