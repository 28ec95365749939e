/*
 * Sets a worker's page against hours it doesn't know of yet, written by the worker's second device
 * or by the office. In both tests the page is loaded first and the other timesheet appears
 * afterwards, so the app works with outdated knowledge. The platform's data then shows whether
 * hours were doubled, or the dialog shows what the worker is told.
 */
import type { Page } from '@playwright/test'
import { addTimesheet } from '../local-platform/world/timesheets'
import { expect, test } from './app'
import { signIn } from './signIn'
import { allocations, MIA, setClock, work } from './workday'

const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true })
const dialog = (page: Page) => page.locator('ion-modal.dialog.show-modal').last()

/** Up to the page on which only "Save" is left. */
async function beginTimesheet(page: Page) {
  await page.getByTestId('add-button').click()
  await page.locator('ion-action-sheet').getByText('Add Timesheet').click()
  await page
    .getByRole('button', { name: / away - / })
    .first()
    .click()
  await page.getByText('Plant operator').click()
  await button(page, 'Skip').click()
  await expect(page.getByTestId('work-total-display')).toContainText('08:00hrs')
}

test('a worker who writes the same hours by phone and by tablet has worked them once', async ({
  page: phone,
  platform,
  browser,
  context,
  contextOptions,
}) => {
  const where = work(platform).projects.all()[0]!.coordinates!
  // A context of its own has its own storage, so this page behaves like a second device on which
  // nobody is signed in.
  const others = await browser.newContext({ ...contextOptions, baseURL: platform.origin })
  for (const device of [context, others]) {
    await device.grantPermissions(['geolocation'])
    await device.setGeolocation(where)
  }
  const tablet = await others.newPage()
  const atServer = () =>
    work(platform).timesheets.where(
      ({ userId, date, allocationId }) => userId === MIA && date === work(platform).today() && !allocationId,
    )
  // Both get as far as "Save" before either presses it. If the tablet started after the phone had
  // saved, it could already know of the hours.
  for (const page of [phone, tablet]) {
    await signIn(page, 'mia')
    await beginTimesheet(page)
  }
  for (const page of [phone, tablet]) {
    await button(page, 'Save').click()
    await expect(page).toHaveURL(/#\/shifts/)
    // Checked after each save: the first creates the timesheet, the second must leave it at one.
    expect(atServer()).toHaveLength(1)
  }
  await expect(tablet.getByTestId('timesheet-status')).toHaveCount(1)
  await others.close()
})

test('who checks in to a shift that the office has written already reads what is so, and what to do', async ({
  page,
  platform,
}) => {
  await setClock(page, platform, '08:00')
  await signIn(page, 'mia')
  await expect(page.getByTestId('check-in-button')).toBeVisible()
  const { activities, shifts } = work(platform)
  const [{ id: allocationId, shiftId }] = allocations(platform) as [ReturnType<typeof allocations>[number]]
  const { startAt, endAt } = shifts.need(shiftId)
  // Written only once the check-in button is visible, so the page still offers a check-in for a
  // shift that already has its hours.
  addTimesheet(work(platform), work(platform).needUser(12), {
    userId: MIA,
    date: work(platform).today(),
    allocationId,
    entries: [{ activityId: activities.all()[0]!.id, startAt, endAt, minutes: null }],
  })
  await page.getByTestId('check-in-button').click()
  await page.locator('ion-modal').getByText('Formwork').click()
  await page.locator('ion-modal').getByRole('button', { name: 'Start' }).click()
  await expect(dialog(page)).toContainText('is already written')
  // Trying again would not help here, so the dialog must not suggest it.
  await expect(dialog(page)).not.toContainText('again')
  await button(page, 'OK').click()
  await expect(page.getByTestId('timesheet-status')).toBeVisible({ timeout: 15_000 })
  await expect(page.getByTestId('check-in-button')).toHaveCount(0)
})
