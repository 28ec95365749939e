/*
 * Follows a worker's hours from check-in or manual entry, through signing, to the local platform.
 * The tests drive the page and then read the platform's data through `work(platform)`, so what the
 * screen claims is compared with what was stored. The helpers build on each other: `checkOut` ends
 * on the open timesheet, `complete` fills it, and `sign` needs the signing sheet to have been
 * opened by "Sign and Submit". Where the hour matters, `setClock` runs before signing in and the
 * page's clock is then moved forward by hand.
 */
import type { BrowserContext, Page } from '@playwright/test'
import type { RunningPlatform } from '../local-platform/index'
import { expect, test } from './app'
import { drawSignature } from './drawSignature'
import { inTheApp, signIn } from './signIn'
import { checkIn, MIA, setClock, signInToWork, work } from './workday'

/**
 * The exact match matters: by default "Submit" would also find "Sign and Submit" and "Submit
 * Timesheets".
 */
const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true })
const status = (page: Page) => page.getByTestId('timesheet-status')
/**
 * Dialogs are `ion-modal` elements as well, so they are left out by class. A count of 0 means that
 * no sheet is open.
 */
const sheet = (page: Page) => page.locator('ion-modal:not(.dialog)').filter({ visible: true })

/** The dialog that told of the last step has gone by itself. */
const settled = (page: Page) =>
  expect(page.locator('ion-modal.dialog').filter({ visible: true })).toHaveCount(0)

/** The tenant's shifts need no form. */
function needNoForms(platform: RunningPlatform) {
  // Runs before signing in. The journey about the prestart form leaves this out, because there the
  // requirement is what is being tested.
  const { forms } = work(platform)
  for (const { id } of forms.all()) forms.change(id, { requiredForTimesheets: false })
}

/** Today's timesheets of Mia as the server has them. */
const atServer = (platform: RunningPlatform) =>
  work(platform).timesheets.where(({ userId, date }) => userId === MIA && date === work(platform).today())

/**
 * From 08:00 to 15:00 are 25,200,000 ms, which gives 420. Rounding absorbs the few seconds that
 * pass between the steps. An entry without an end gives NaN, so a comparison with 420 fails.
 */
const minutes = (entries: readonly { startAt: string | null; endAt: string | null }[]) =>
  entries.map(({ startAt, endAt }) => Math.round((Date.parse(endAt!) - Date.parse(startAt!)) / 60_000))

/** Checks out; the timesheet opens by itself. */
async function checkOut(page: Page) {
  await page.getByTestId('checkOutButton').click()
  await expect(page).toHaveURL(/#\/timesheet\//)
  // Later steps look for sheets and buttons, so they begin only when no dialog is left on the
  // page.
  await settled(page)
}

/**
 * Stops before submitting. `sign` goes on to expect a new address, so a test that expects a dialog
 * in answer to "Submit" calls this one alone.
 */
async function draw(page: Page) {
  await expect(sheet(page).getByText('Sign & Submit')).toBeVisible()
  // A stroke that is drawn while the sheet still slides misses the pad.
  await expect(async () => {
    await drawSignature(page)
    // An enabled "Submit" shows that the stroke was taken. The short timeout lets a miss fail
    // quickly, and `toPass` then draws again.
    await expect(button(page, 'Submit')).toBeEnabled({ timeout: 1000 })
  }).toPass()
}

async function sign(page: Page) {
  await draw(page)
  // Read before the click, since leaving this address is the sign of success. Read afterwards, it
  // could already be the new one, and the check would wait for a second change. Leaving says
  // nothing about the server: it happens without a connection, too.
  const path = page.url()
  await button(page, 'Submit').click()
  await expect(page).not.toHaveURL(path)
  await settled(page)
}

/**
 * Needs the timesheet to be open. The asset, the allowance and the comment chosen here are what
 * the first journey later expects at the server.
 */
async function complete(page: Page) {
  await button(page, '+ Add Asset').click()
  await sheet(page)
    .getByRole('button', { name: /Skid steer loader/ })
    .click()
  await button(page, 'Apply').click()
  // The first sheet has to be gone before the next one opens: `sheet` matches whatever is visible,
  // and a click on a locator that finds two elements fails.
  await expect(sheet(page)).toHaveCount(0)
  await button(page, '+ Add Allowances').click()
  await sheet(page).getByText('Meal allowance').click()
  await button(page, 'Apply').click()
  await expect(sheet(page)).toHaveCount(0)
  await page.getByLabel('Comments').fill('Pier 3 is stripped')
}

const goOffline = async (page: Page, context: BrowserContext) => {
  await context.setOffline(true)
  // Waits until the app itself has noticed. Otherwise the next step could still run as if there
  // were a connection.
  await expect(page.locator('.my-day-offline')).toBeVisible()
}

for (const isOnline of [true, false])
  test(`a worker checks out, completes the timesheet, signs and submits it${isOnline ? '' : ' without a connection'}`, async ({
    page,
    platform,
    context,
  }) => {
    needNoForms(platform)
    await setClock(page, platform, '08:00')
    // Machines and allowances come after the day.
    const choices = ['assetChanges', 'allowanceChanges'].map((name) =>
      page.waitForResponse((one) => !!one.request().postData()?.includes(name)),
    )
    // The two waits above are registered before this step, because a response that arrived during
    // the sign-in would otherwise be missed.
    await signInToWork(page)
    // `finished()` waits for the whole body and not just the headers. Cutting the connection
    // halfway could leave the device without the choices that `complete` picks from.
    for (const answer of choices) await (await answer).finished()
    if (!isOnline) await goOffline(page, context)
    await checkIn(page, 'Formwork')
    // Seven hours after 08:00 it is 15:00, hence the 420 minutes at the end.
    await page.clock.fastForward('07:00:00')
    await checkOut(page)
    await complete(page)
    await button(page, 'Sign and Submit').click()
    await sign(page)
    await expect(status(page)).toContainText('Submitted')

    if (!isOnline) {
      // The page already says "Submitted", yet no save has reached the platform: the status comes
      // from the device.
      expect(platform.arrived('saveDailyLogTimesheet')).toEqual([])
      // A reload drops what the page held in memory, so a status that survives it was stored. The
      // connection returns only after this check.
      await page.reload()
      await inTheApp(page)
      await expect(status(page)).toContainText('Submitted')
      await context.setOffline(false)
    }
    // The save may arrive later than the page shows it, hence the polling. `?.` covers the time in
    // which the server has no timesheet yet.
    await expect.poll(() => atServer(platform)[0]?.completedAt).toBeTruthy()
    const [timesheet, ...others] = atServer(platform)
    // A save that was sent twice and created a second timesheet would show up here.
    expect(others).toEqual([])
    expect(timesheet).toMatchObject({
      signature: expect.stringContaining('data:image/png'),
      signatureName: 'Mia Torres',
      comments: 'Pier 3 is stripped',
      assetTimes: [{ startAt: null }],
      allowanceIds: [expect.any(Number)],
    })
    expect(minutes(timesheet!.entries)).toEqual([420])
  })

test('work without a shift is added where the worker stands, with two machines, and counts', async ({
  page,
  platform,
  context,
}) => {
  const { digitalDockets, orders, projects } = work(platform)
  const [project] = projects.all()
  const [docket] = digitalDockets.all()
  // Ties the docket to an order of the same project that the worker will pick.
  digitalDockets.change(docket!.id, {
    orderId: orders.find(({ projectId }) => projectId === project!.id)!.id,
  })
  await context.grantPermissions(['geolocation'])
  // With the worker at the project's own coordinates, the first entry with a distance should be
  // this project. The check of `projectId` on `saved` confirms it.
  await context.setGeolocation(project!.coordinates!)
  await setClock(page, platform, '17:00')
  // Whoever is as fast as this begins before the device has any activities.
  platform.fail({ operation: 'activityChanges', delay: 5000, times: 1 })
  await signIn(page, 'mia')
  await page.getByTestId('add-button').click()
  await page.locator('ion-action-sheet').getByText('Add Timesheet').click()
  await expect(page.getByText('Nearby')).toBeVisible()
  await page
    .getByRole('button', { name: / away - / })
    .first()
    .click()
  await page.getByText('Plant operator').click()
  for (const machine of ['Excavator', 'Skid steer loader'])
    await page
      .getByRole('button', { name: new RegExp(machine) })
      .first()
      .click()
  await button(page, 'Done (2)').click()

  await expect(page.getByText('Used for whole Shift')).toHaveCount(2)
  // The test enters no hours; these eight are what the form proposes.
  await expect(page.getByTestId('work-total-display')).toContainText('08:00hrs')
  // Two machines used for the whole shift cover the same hours, and that must not count as an
  // overlap, neither here nor when the saved timesheet is opened again.
  await expect(page.getByText('Overlapping')).toHaveCount(0)
  await button(page, 'Attach Digital Docket').click()
  await page.getByText(`#${docket!.id}`).click()
  await expect(button(page, 'Plant hire docket')).toBeVisible()
  await button(page, 'Save').click()
  await expect(page).toHaveURL(/#\/shifts/)
  await settled(page)

  const [saved, ...others] = atServer(platform)
  expect(others).toEqual([])
  // No allocation means work without a shift, and no `completedAt` means that "Save" has stored
  // the hours without submitting them.
  expect(saved).toMatchObject({ projectId: project!.id, allocationId: null, completedAt: null })
  expect(saved!.digitalDocketId).toBe(docket!.id)
  expect(saved!.assetTimes).toHaveLength(2)
  await status(page).click()
  await expect(page.getByText('Pending Submission')).toBeVisible()
  await expect(page.getByText('Overlapping')).toHaveCount(0)
  await button(page, 'Sign and Submit').click()
  await sign(page)
  await expect(status(page)).toContainText('Submitted')
  await expect(page.getByTestId('hours-strip')).toContainText('8hrs')
})

test('all that waits is signed once, after the form that one of the shifts requires', async ({
  page,
  platform,
}) => {
  await setClock(page, platform, '08:00')
  await signIn(page, 'mia', { path: '/#/dailyLog' })
  // An attribute selector, because a CSS `#id` can't begin with a digit, as a date does.
  const today = page.locator(`[id="${work(platform).today()}"]`)
  await today.getByRole('button', { name: 'Check In' }).click()
  await expect(today.getByRole('timer')).toBeVisible()
  await settled(page)
  await page.clock.fastForward('07:00:00')
  await today.getByRole('button', { name: 'Check Out' }).click()
  await expect(page).toHaveURL(/#\/timesheet\//)
  await settled(page)
  // Leaves today's timesheet unsigned, so that it waits together with an earlier one.
  await button(page, 'Back').click()
  await button(page, 'Submit Timesheets').click()
  await expect(page.locator('.timesheet-review-card')).toHaveCount(2)
  // Today's check-in and check-out are seven hours apart, so the sum of 15 needs the other
  // timesheet as well.
  await expect(page.getByTestId('daily-log-time-display')).toHaveText([
    'Work time: 15:00',
    'Break time: 00:30',
  ])
  await page.reload()
  await inTheApp(page)
  await expect(page.locator('.timesheet-review-card')).toHaveCount(2)

  await button(page, 'Sign and Submit').click()
  await expect(page.getByText('Daily prestart is required to submit timesheet.')).toBeVisible()
  await button(page, 'Start').click()
  await expect(page.getByText('Yes', { exact: true })).toBeVisible()
  // Who walks away from the form is not led to it again.
  await page.goBack()
  await expect(page.locator('.timesheet-review-card')).toHaveCount(2)
  await button(page, 'Sign and Submit').click()
  await button(page, 'Start').click()
  // From here to "Submit" the steps belong to the form and its own signature. The timesheets are
  // signed after it, back on the review.
  await page.getByText('Yes', { exact: true }).click()
  await page.getByText('Tap to sign').click()
  await drawSignature(page)
  await button(page, 'Submit').click()

  // What the office approves meanwhile doesn't keep back the rest.
  await expect(page).toHaveURL(/timesheets\/review/)
  const { timesheets } = work(platform)
  // Dates are compared as strings, which works because year, month and day stand in that order.
  const isEarlier = ({ date }: { date: string }) => date < work(platform).today()
  for (const { id } of timesheets.where((one) => one.userId === MIA && isEarlier(one) && !one.completedAt))
    timesheets.change(id, { isApproved: true })
  // `sign` would not do here: this "Submit" is answered by a dialog.
  await draw(page)
  await button(page, 'Submit').click()
  await expect(page.getByText('Please check it as it is now')).toBeVisible()
  await button(page, 'OK').click()
  // The approved timesheet has dropped out and today's is left to sign.
  await expect(page.locator('.timesheet-review-card')).toHaveCount(1)
  await button(page, 'Sign and Submit').click()
  await sign(page)
  await expect(page).toHaveURL(/#\/dailyLog$/)
  await expect(button(page, 'Submit Timesheets')).toHaveCount(0)
  const signed = work(platform).timesheets.where(
    ({ userId, signatureName }) => userId === MIA && signatureName === 'Mia Torres',
  )
  expect(signed.map(({ date }) => date)).toContain(work(platform).today())
  // "Submit" was pressed twice on the review, but the operation has arrived once.
  expect(platform.arrived('submitDailyLogTimesheets')).toHaveLength(1)
})

test('hours that the server refuses open as the worker left them, and arrive once they are put right', async ({
  page,
  platform,
  context,
}) => {
  needNoForms(platform)
  await setClock(page, platform, '08:00')
  await signInToWork(page)
  await goOffline(page, context)
  await checkIn(page, 'Formwork')
  await page.clock.fastForward('07:00:00')
  await checkOut(page)
  await page.getByLabel('Comments').fill('Pier 3')
  await button(page, 'Sign and Submit').click()
  await sign(page)

  const errors = [{ message: 'Say which pier, and what was done there' }]
  // Status 200 with `errors` is how GraphQL turns a request down, unlike a lost connection. It has
  // to be in place before the device is online again, since the waiting save is sent then.
  platform.fail({ operation: 'saveDailyLogTimesheet', status: 200, body: { data: null, errors } })
  await context.setOffline(false)
  const banner = page.getByText('1 item failed to sync when you came back online.')
  await banner.click()
  await expect(sheet(page).getByText(errors[0]!.message)).toBeVisible()
  await button(page, 'Review').click()
  await expect(sheet(page)).toHaveCount(0)
  await expect(page.getByRole('alert').filter({ hasText: errors[0]!.message })).toBeVisible()
  // The refusal must not cost the worker what was typed.
  await expect(page.getByLabel('Comments')).toHaveValue('Pier 3')

  // Lifts the refusal before the second attempt, which would otherwise meet it again.
  platform.recover()
  await page.getByLabel('Comments').fill('Pier 3 is stripped')
  await button(page, 'Resubmit').click()
  await sign(page)
  await expect(banner).toBeHidden()
  await expect(status(page)).toContainText('Submitted')
  const [timesheet, ...others] = atServer(platform)
  expect(others).toEqual([])
  expect(timesheet).toMatchObject({ comments: 'Pier 3 is stripped', signatureName: 'Mia Torres' })
  expect(minutes(timesheet!.entries)).toEqual([420])
})

test('a link to a timesheet waits for the days that a start fetches', async ({ page, platform }) => {
  platform.fail({ operation: 'getDailyLog', delay: 3000 })
  platform.fail({ operation: 'getWorkerDayByDate', delay: 3000 })
  await signIn(page, 'mia')
  // Going from one `#` address to another doesn't load the page anew. The detour over a blank page
  // turns the next step into a real start of the app.
  await page.goto('about:blank')
  await page.goto('/#/timesheet/VGltZXNoZWV0OjcwMDAz')
  const missing = page.getByText('Timesheet Not Found')
  // Waits for whichever text comes first, so a message shown too early ends the wait as well. The
  // count after it is read once, without retries, because a retrying check would let a message
  // pass that vanishes again.
  await page.getByText('Concrete pour').or(missing).first().waitFor()
  expect(await missing.count()).toBe(0)
})
