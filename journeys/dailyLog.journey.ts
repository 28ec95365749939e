/*
 * Drives the daily log in a browser and compares two views of one choice: the section that stands
 * at the top of the scrolled list and the pressed card in the strip above it. Days are found by
 * their ISO date, which the page uses as element id. Both tests sign in straight onto the log,
 * then take something away, either the platform's answers or the connection, and give it back
 * before the day is expected to load.
 */
import type { Page } from '@playwright/test'
import { DateTime } from 'luxon'
import { expect, test } from './app'
import { signIn } from './signIn'
import { allocations, setClock, work } from './workday'

const log = (page: Page) => page.getByTestId('daily-log')
/**
 * An id that begins with a digit, such as 2030-05-20, would need escaping in a `#id` selector. The
 * attribute form takes it as it is.
 */
const dayOf = (page: Page, date: DateTime) => page.locator(`[id="${date.toISODate()}"]`)

/** The day that stands at the top of the list is the one that is chosen in the strip. */
async function expectDay(page: Page, date: DateTime) {
  // Sections follow each other downwards, so the last one whose upper edge is at or above the top
  // of the list is the one being read there.
  const atTop = () =>
    log(page).evaluate((list) => {
      // One pixel of slack for fractional scroll positions: with the list at 100, a section at
      // 100.4 counts as having arrived, one at 101.5 does not.
      const top = list.getBoundingClientRect().top + 1
      return [...list.querySelectorAll('section')].findLast((day) => day.getBoundingClientRect().top <= top)
        ?.id
    })
  // Polled, because the list may still be scrolling when this is called.
  await expect.poll(atTop).toBe(date.toISODate())
  await expect(page.locator('.date-card[aria-pressed="true"]')).toContainText(date.toFormat('cccd'))
}

/** As a thumb does: the days beyond the end come on the way. */
async function scrollTo(page: Page, date: DateTime, direction: 1 | -1) {
  await log(page).hover()
  // The short timeout makes each look a quick one, so the wheel turns again soon. A day that is
  // not in the list yet fails the look as well, and the scrolling goes on until it has been added.
  await expect(async () => {
    await page.mouse.wheel(0, direction * 500)
    await expect(dayOf(page, date)).toBeInViewport({ timeout: 100 })
  }).toPass({ intervals: [50] })
}

/**
 * Goes forward exactly one month, so the date has to lie in the month after the one the calendar
 * opens on.
 */
async function pickDate(page: Page, date: DateTime) {
  await page.locator('.month-picker-button').click()
  await page.getByRole('button', { name: 'next month' }).click()
  await page.getByRole('button', { name: date.toLocaleString(DateTime.DATE_FULL), exact: true }).click()
  await expect(page.locator('ion-modal.calendar').filter({ visible: true })).toHaveCount(0)
}

test('the daily log leads from day to day, to work, and to days that could not be had at once', async ({
  page,
  platform,
}) => {
  await setClock(page, platform, '08:00')
  const today = DateTime.fromISO(work(platform).today())
  await signIn(page, 'mia', { path: '/#/dailyLog' })
  await expectDay(page, today)
  await scrollTo(page, today.plus({ days: 12 }), 1)
  // This starts from twelve days ahead, so the way back covers 24 days and passes today.
  await scrollTo(page, today.minus({ days: 12 }), -1)
  await page.getByRole('button', { name: 'Today', exact: true }).click()
  await expectDay(page, today)
  const yesterday = today.minus({ days: 1 })
  // The name goes on after the date, so the pattern is open at its end. The word boundary keeps
  // "Mon 3" from matching "Mon 30".
  await page.getByRole('button', { name: new RegExp(`^${yesterday.toFormat('ccc d')}\\b`) }).click()
  await expectDay(page, yesterday)

  // Set before the day is picked and without a number of times, so the retry below fails too,
  // until `recover`.
  platform.fail({ operation: 'getDailyLog', status: 503 })
  // Adding the month first and setting the day afterwards works from any date: 31 January becomes
  // the last of February, then 20 February.
  const later = today.plus({ months: 1 }).set({ day: 20 })
  await pickDate(page, later)
  await expectDay(page, later)
  await expect(dayOf(page, later)).toContainText('Unable to load Daily Log.')
  await dayOf(page, later).getByRole('button', { name: 'Retry' }).click()
  await expect(dayOf(page, later)).toContainText('Unable to load Daily Log.')
  platform.recover()
  await expect(dayOf(page, later)).toContainText('No Allocations for this day')

  await page.getByRole('button', { name: 'Today', exact: true }).click()
  await expectDay(page, today)
  // Whoever looks at a shift further down in a day comes back to it.
  await expect(dayOf(page, today).getByText('Allocation', { exact: true })).not.toHaveCount(0)
  await log(page).evaluate((list) => {
    list.scrollBy(0, 250)
    // Resolves in the second frame, so the page has had a full frame to take note of the new
    // scroll position before the shift is opened.
    return new Promise((resolve) => requestAnimationFrame(() => requestAnimationFrame(resolve)))
  })
  // Without the browser's help, which would scroll.
  await dayOf(page, today).getByText('Allocation', { exact: true }).last().dispatchEvent('click')
  await expect(page.getByRole('heading', { name: 'Allocation', exact: true })).toBeVisible()
  await page.goBack()
  // How far the list stands below the start of today: a `scrollTop` of 1450 with the section at
  // 1200 gives 250, whatever number of days is loaded above.
  const scrolledBy = () =>
    dayOf(page, today)
      .last()
      .evaluate((day: HTMLElement) => day.closest('.daily-log')!.scrollTop - day.offsetTop)
  await expect.poll(scrolledBy).toBe(250)
  await page.getByRole('button', { name: 'Today', exact: true }).click()
  await expectDay(page, today)

  // A phone on its side shows a shift together with its button.
  await page.setViewportSize({ width: 844, height: 390 })
  await expect(page.getByTestId('daily-log-submit-button')).toBeInViewport({ ratio: 1 })
  await expect(dayOf(page, today).locator('.timesheet-card').first()).toBeInViewport({ ratio: 1 })
  await dayOf(page, today).getByRole('button', { name: 'Check In' }).click()
  await expect(dayOf(page, today).getByRole('timer')).toBeVisible()
  // The timer only shows what the page believes; the check-in also has to reach the platform,
  // which may take a moment longer.
  await expect.poll(() => allocations(platform)[0]!.checkIn).toBeTruthy()
  await expectDay(page, today)
})

test('a day that the device never had is not one without work, and comes with the connection', async ({
  page,
  platform,
}) => {
  const unknown = DateTime.fromISO(work(platform).today()).plus({ months: 1 }).set({ day: 20 })
  const chosen = page.locator('.date-card[aria-pressed="true"]')
  await signIn(page, 'mia', { path: '/#/dailyLog' })
  // The first load has to be through before the connection is cut, or today would be missing as
  // well.
  await expect(chosen).toContainText('hrs')
  await page.context().setOffline(true)
  await pickDate(page, unknown)
  await expect(dayOf(page, unknown)).toContainText('This information is not available while offline')
  // The whole text is compared: "Mon20-" has a dash for hours that are not known, while a loaded
  // day without work shows "0:00hrs" below.
  await expect(chosen).toHaveText(`${unknown.toFormat('cccd')}-`)
  await page.context().setOffline(false)
  await expect(dayOf(page, unknown)).toContainText('No Allocations for this day')
  await expect(chosen).toContainText('0:00hrs')
})
