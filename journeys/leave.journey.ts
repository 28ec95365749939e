/*
 * Follows requests for leave and days off from the form to the platform and back, in the newer and
 * the older design. The tests make the platform refuse, delay or lose answers by operation or
 * path, each time before the step that it concerns, and then check both the screen and the
 * platform's own records. Dates are worked out from the current day instead of being fixed, and
 * the last tests choose a day on which the clocks change, in two time zones.
 */
import type { Page } from '@playwright/test'
import { DateTime } from 'luxon'
import { expect, test } from './app'
import { stored } from './deviceStorage'
import { pictureFile } from './pictureFile'
import { inTheApp, signIn } from './signIn'
import { MIA, work } from './workday'

/** The date as the app's newer and older screens write it. */
const short = (day: DateTime) => day.setLocale('en').toFormat('d LLL')
/**
 * The locale is set to English so that the months read as on screen, whatever the machine that
 * runs the tests is set to.
 */
const older = (day: DateTime) => day.setLocale('en').toFormat('ccc LLL, dd yyyy')
const full = (day: DateTime) => day.setLocale('en').toFormat('LLLL d, yyyy')

const confirm = (page: Page) => page.getByRole('button', { name: 'OK' }).click()
const card = (page: Page, text: string) => page.locator('.leave-request-card').filter({ hasText: text })

/**
 * Leaves the form filled in for a single day but not sent, so that callers can add to it, give it
 * up or submit it.
 */
async function askForLeave(page: Page, day: DateTime) {
  await page.getByRole('button', { name: 'New Leave' }).click()
  await page.getByText('Compassionate leave').click()
  await page.getByLabel('Start Date').fill(day.toISODate()!)
  await page.getByLabel('End Date').fill(day.toISODate()!)
}

const submit = (page: Page) => page.getByRole('button', { name: 'Submit' })

test('a day of leave with a photo, which is taken off, and the leave with it', async ({ page, platform }) => {
  await signIn(page, 'mia', { path: '/#/profile' })
  await page.getByText('Leave Requests', { exact: true }).click()
  const day = work(platform).now().plus({ days: 9 })
  await askForLeave(page, day)
  await expect(submit(page)).toBeEnabled()
  // An end before the start blocks Submit; the same day for both is allowed, as the next fill
  // shows.
  await page.getByLabel('End Date').fill(day.minus({ days: 1 }).toISODate()!)
  await expect(page.getByText('Date must not be before Start Date.')).toBeVisible()
  await expect(submit(page)).toBeDisabled()
  await page.getByLabel('End Date').fill(day.toISODate()!)

  const attach = async () => {
    await page.getByText('Add Attachment').click()
    // Waiting begins before the click that opens the chooser, or its event could be missed.
    const chooser = page.waitForEvent('filechooser')
    await page.getByRole('button', { name: 'Choose from' }).click()
    await (await chooser).setFiles(pictureFile('note.png'))
  }
  // The first upload is refused and has to say so. The failure holds for one call, so the next
  // attempt meets only the delay set for it.
  platform.fail({ path: '/storage', method: 'PUT', status: 500, times: 1 })
  await attach()
  await expect(page.getByText('Failed to upload leave request attachment')).toBeVisible()
  // The delay keeps the upload going long enough to see that Submit is off meanwhile.
  platform.fail({ path: '/storage', method: 'PUT', delay: 1500, times: 1 })
  await attach()
  await expect(page.getByText('Uploading...')).toBeVisible()
  await expect(submit(page)).toBeDisabled()
  await expect(page.getByText('library_upload.jpg')).toBeVisible()

  await page.getByRole('textbox', { name: 'Description' }).fill('My brother’s wedding')
  // The draft is written some time after the typing. Reloading before it is stored would lose the
  // text.
  await expect.poll(async () => JSON.stringify((await stored(page)).profile_drafts)).toContain('wedding')
  await page.reload()
  await expect(page.getByText('library_upload.jpg')).toBeVisible()
  await expect(page.getByLabel('Start Date')).toHaveValue(day.toISODate()!)

  // The request reaches the platform, but its answer is lost. The app has to find out by itself,
  // and the leave must be there once and not twice.
  platform.fail({ operation: 'addWorkerLeaveRequest', noAnswer: 'lost', times: 1 })
  await submit(page).click()
  const month = page.locator('section').filter({ hasText: day.toFormat('LLL yyyy').toUpperCase() })
  await expect(month.getByText(short(day), { exact: true })).toBeVisible()
  // Once the request is sent its draft has to go, or the form would come back after the reload.
  await expect.poll(async () => JSON.stringify((await stored(page)).profile_drafts)).not.toContain('wedding')
  await page.reload()
  await expect(month.getByText(short(day), { exact: true })).toHaveCount(1)
  await expect(submit(page)).toHaveCount(0)

  await card(page, short(day)).click()
  await expect(page.getByText(full(day), { exact: true })).toBeVisible()
  await page.getByRole('button', { name: 'Delete' }).click()
  await expect(page.getByText('Add Attachment')).toBeVisible()
  // Taking the photo off changes the platform's record at once, before anything is submitted.
  expect(work(platform).leaveRequests.all().at(-1)!.attachment).toBeNull()
  await page.getByRole('button', { name: 'Cancel Request' }).click()
  await page.getByRole('button', { name: 'Confirm' }).click()
  await expect(page.getByText('Leave Request cancelled.')).toBeVisible()
  await expect(card(page, short(day)).getByText('Cancelled')).toBeVisible()
})

test('what was typed for a request is given up only when the worker says so', async ({ page, platform }) => {
  await signIn(page, 'mia', { path: '/#/profile/leaveRequests/list/upcoming' })
  await askForLeave(page, work(platform).now())
  await page.getByRole('button', { name: 'Cancel' }).click()
  // Cancel within the dialog means staying with the form. Escape then asks the same question
  // again, and Confirm gives the form up.
  await page.locator('ion-modal.dialog').getByRole('button', { name: 'Cancel' }).click()
  await expect(page.locator('ion-modal.dialog')).toBeHidden()
  await page.keyboard.press('Escape')
  await page.getByRole('button', { name: 'Confirm' }).click()
  await expect(submit(page)).toBeHidden()
})

test('whoever has a shift on a day that they take off is told, and may go on', async ({ page, platform }) => {
  const today = work(platform).now()
  await signIn(page, 'mia', { path: '/#/profile/availability' })
  const day = page.getByRole('checkbox', { name: today.setLocale('en').toFormat('cccc') })
  const save = page.getByRole('button', { name: 'Save' })
  await day.uncheck()
  // Fails the first save after the worker has agreed. The error has to replace the question, and
  // the next save asks anew.
  platform.fail({ operation: 'updateUnavailability', status: 500, times: 1 })
  await save.click()
  const question = page.getByText(`You have been allocated on ${today.setLocale('en').toFormat('cccc')}`)
  await expect(question).toContainText(full(today))
  await confirm(page)
  await expect(page.getByText('Looks like something')).toBeVisible()
  await expect(question).toHaveCount(0)
  await confirm(page)

  await save.click()
  await confirm(page)
  await expect(page.getByText('Availability updated')).toBeVisible()
  await page.reload()
  await expect(day).not.toBeChecked()
  // Nothing differs from what was saved, so there is nothing to save.
  await expect(save).toBeDisabled()
  const daysOff = () => work(platform).availability.find(({ userId }) => userId === MIA)!.daysOff
  // Luxon counts weekdays from 1 for Monday to 7 for Sunday, and the platform keeps days off by
  // the same numbers.
  expect(daysOff()).toEqual([today.weekday])

  // What may have arrived can be taken back.
  await day.check()
  // The change arrives, but the app doesn't hear of it. For the app the day may still be off, so
  // unchecking it looks like no change at all; Save has to work nevertheless, because the platform
  // now holds the opposite.
  platform.fail({ operation: 'updateUnavailability', noAnswer: 'lost', times: 2 })
  await save.click()
  await confirm(page)
  expect(daysOff()).toEqual([])
  await day.uncheck()
  await save.click()
  await confirm(page)
  await expect.poll(daysOff).toEqual([today.weekday])
})

/** The first day from tomorrow on that has not 24 hours. */
function nextClockChange(zone: string): DateTime {
  // Compares the offset at the start of a day with that at the start of the next. If the clocks
  // change at two on a Sunday, Sunday's midnight has the old offset and Monday's the new one, so
  // Sunday is returned. The zone has to have such changes, or the loop doesn't end.
  let day = DateTime.now().setZone(zone).startOf('day').plus({ days: 1 })
  while (day.offset === day.plus({ days: 1 }).offset) day = day.plus({ days: 1 })
  return day
}

const openOlderLeave = (page: Page) => page.getByRole('button', { name: 'Leave Dates', exact: true }).click()

// One zone is ahead of UTC and the other behind it. A date that is wrongly turned into a UTC
// moment and back slips by a day in one direction only, so a single zone could miss it.
for (const zone of ['Australia/Sydney', 'America/Denver'])
  test.describe(`in ${zone}`, () => {
    test.use({ timezoneId: zone })

    test('leave is on the day that was asked for, also when the clocks change', async ({ page }) => {
      const day = nextClockChange(zone)
      await signIn(page, 'mia', { path: '/#/profile/leaveRequests/list/upcoming' })
      await askForLeave(page, day)
      await submit(page).click()
      await card(page, 'Compassionate').getByText(short(day), { exact: true }).click()
      await expect(page.getByText(full(day), { exact: true })).toBeVisible()
    })

    test('so it is in the older design', async ({ page, platform }) => {
      const day = nextClockChange(zone)
      await signIn(page, 'olive', { path: '/#/profile/availability' })
      await openOlderLeave(page)
      await page.getByText('+ Add Leave Dates').click()
      // Far in the past, so it lies before any start that the form may offer.
      await page.getByLabel('To').fill('2020-01-01')
      await page.getByRole('button', { name: 'Add', exact: true }).click()
      await expect(page.getByText('End date must not be before the start date.')).toBeVisible()
      await page.getByLabel('From').fill(day.toISODate()!)
      await page.getByLabel('To').fill(day.toISODate()!)
      await page.getByLabel('Leave type').click()
      await page.getByText('Sick leave').click()
      await page.getByRole('button', { name: 'Add', exact: true }).click()
      await expect(page.getByText('Leave dates successfully added.')).toBeVisible()
      await confirm(page)

      await openOlderLeave(page)
      // The older design writes a range even for a single day, so the same date stands on both
      // sides.
      const text = `${older(day)} - ${older(day)}`
      await expect(page.getByText(text)).toBeVisible()
      await page.reload()
      await inTheApp(page)
      await openOlderLeave(page)
      const cards = page.getByTestId('global-list-card')
      const added = cards.filter({ hasText: text })
      await added.getByText('Delete').click()
      await confirm(page)
      await expect(page.getByText('Leave dates deleted')).toBeVisible()
      await expect(added).toHaveCount(0)
      // The platform keeps a deleted request and marks it as cancelled.
      expect(platform.world.of('harbour').leaveRequests.all().at(-1)!.status).toBe('CANCELLED')

      // Counted after the added card is gone, so the number to compare with is settled.
      const left = await cards.count()
      // The deletion happens but its answer is lost. The worker still has to read that it is done,
      // and exactly one card fewer may be left.
      platform.fail({ operation: 'deleteLeaveRequest', noAnswer: 'lost', times: 1 })
      await cards.first().getByText('Delete').click()
      await confirm(page)
      await expect(page.getByText('Leave dates deleted')).toBeVisible()
      await expect(cards).toHaveCount(left - 1)
    })
  })
