/*
 * Crosses each page holding unsaved input with the ways of leaving it, and expects a question
 * before anything is lost. `pages` says how to reach such a page and write on it, `waysOut` how to
 * leave, and the loop at the end makes one test per page with one step per way. The steps share a
 * single loaded page: each answers the question with "Cancel", so the input must survive for the
 * next.
 */
import type { Page } from '@playwright/test'
import type { RunningPlatform } from '../local-platform/index'
import { encodeGlobalId } from '../src/util/globalId'
import { expect, test } from './app'
import { openLink, signInOnPhone } from './phone'

/*
 * A page that would lose something asks before it is left, whoever leads away from it. Each such page has a row here, and each
 * way out another.
 */
const SAM = 21
const tap = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).click()
const sheet = (page: Page) => page.locator('ion-modal.show-modal:not(.dialog)').last()

/**
 * One row of the table. `path` is a function because some addresses depend on ids and dates that
 * are known only once the platform runs.
 */
interface PageToLeave {
  tenantId: 'ridgeline' | 'harbour'
  path: (platform: RunningPlatform) => string
  /** Writes something that only this page has. */
  write: (page: Page) => Promise<unknown>
  /** The way back that one sees on it. */
  back: (page: Page) => Promise<unknown>
  /**
   * Left out where the page has no bottom bar; the ways with "bottom bar" in their name are then
   * skipped.
   */
  hasBar?: true
}

/** The bottom bar has one of that name, too. */
const addTimesheet = (page: Page) =>
  page.getByTestId('global-button-component').filter({ hasText: 'Add Timesheet' }).click()
const older = (page: Page) => page.getByTestId('screen-goBack').click()

const pages: Record<string, PageToLeave> = {
  'the staff of a shift': {
    tenantId: 'ridgeline',
    path: () => '/myitems/orders/4101/shifts',
    async write(page) {
      await page.locator('.shift-card').filter({ hasText: 'Plant operator' }).last().click()
      await tap(page, 'Add New')
      await tap(page, 'Add Worker')
      await sheet(page).getByText('Show Other Workers').click()
      await sheet(page).getByText('Ewan Price').click()
      // The choice is made once the sheet has closed, and from then on the page has something to
      // lose.
      await expect(sheet(page)).toHaveCount(0)
    },
    back: (page) => tap(page, 'Back'),
    hasBar: true,
  },
  'a sheet of a diary': {
    tenantId: 'ridgeline',
    // Order and date are looked up at run time, since the diary is always the one of today.
    path(platform) {
      const work = platform.world.of('ridgeline')
      const { id } = work.orders.find(({ name }) => name.startsWith('Bridge deck'))!
      return `/siteDiary-next/${encodeURIComponent(`${encodeGlobalId('Order', id)}_${work.today()}`)}`
    },
    // The note stays in the open sheet, so this row covers input that was never saved to the
    // diary.
    async write(page) {
      await tap(page, '+ Add Note')
      await sheet(page).getByLabel('Note', { exact: true }).fill('Pump arrived late')
    },
    back: (page) => sheet(page).getByRole('button', { name: 'Cancel' }).click(),
  },
  'the timesheets of the crew': {
    tenantId: 'harbour',
    path: () => '/myitems/crewAllocations',
    async write(page) {
      await page.getByRole('checkbox').nth(1).check()
      await addTimesheet(page)
      await tap(page, 'Add')
      await tap(page, 'OK')
      await expect(page.getByRole('button', { name: 'Submit (1)' })).toBeVisible()
    },
    back: older,
    hasBar: true,
  },
  'the entry of such a timesheet': {
    tenantId: 'harbour',
    path: () => '/myitems/crewAllocations',
    // Unlike the row above, this one stops before "Add": the entry itself is what would be lost.
    async write(page) {
      await page.getByRole('checkbox').nth(1).check()
      await addTimesheet(page)
      await page.getByLabel('Comments').fill('The deck is poured')
    },
    back: older,
    hasBar: true,
  },
  'the timesheets of a shift’s crew': {
    tenantId: 'harbour',
    path(platform) {
      const work = platform.world.of('harbour')
      // `startAt` begins with its date, so comparing the start of the string finds the shifts of
      // today.
      const isToday = (shiftId: number) => work.shifts.need(shiftId).startAt.startsWith(work.today())
      const { id } = work.allocations.find(({ userId, shiftId }) => userId === SAM && isToday(shiftId))!
      return `/allocation/${id}/timesheetcrew`
    },
    async write(page) {
      await page.getByRole('checkbox', { name: 'All', exact: true }).check()
      await addTimesheet(page)
      await tap(page, 'Add')
      await tap(page, 'OK')
      await expect(page.getByRole('button', { name: /^Submit \(/ })).toBeVisible()
    },
    back: older,
  },
}

const leave = { action: 'LEAVE_REQUEST_APPROVED', leaveRequestId: 1 }
/**
 * `recordedPhone` lives in the page and not in the test. `evaluate` hands over a single argument,
 * so name and data travel as one pair.
 */
const push = (page: Page, event: string, data: object) =>
  page.evaluate(([name, told]) => recordedPhone.play('PushNotifications', name, told), [event, data] as const)

const waysOut: Record<string, (page: Page, from: PageToLeave) => Promise<unknown>> = {
  'its own way back': (page, { back }) => back(page),
  'the phone’s back': (page) => page.evaluate(() => recordedPhone.play('App', 'backButton', {})),
  'the browser’s back': (page) => page.goBack(),
  async 'the bottom bar'(page, { hasBar }) {
    if (hasBar) await page.getByTestId('menu-button').click()
  },
  async 'a timesheet from the bottom bar'(page, { hasBar }) {
    if (!hasBar) return
    await page.getByTestId('add-button').click()
    await page.locator('ion-action-sheet').getByRole('button').first().click()
  },
  'a notification': (page) =>
    push(page, 'pushNotificationActionPerformed', { notification: { data: leave } }),
  async 'a banner'(page) {
    // Received while the app is open, the message leads nowhere by itself; the tap on its banner
    // does.
    await push(page, 'pushNotificationReceived', { body: 'Your leave is approved', data: leave })
    await page.getByText('Your leave is approved').click()
  },
  'a link': (page) => openLink(page, '/profile'),
  'a link to sign in': (page) => openLink(page, '/login/sso/aus/token'),
}

for (const [name, row] of Object.entries(pages))
  test(`${name} asks before it is left, whichever way`, async ({ page, platform }) => {
    // Both flags are set before signing in, so that the app starts with notifications and the
    // bottom bar.
    platform.setFlag('pushNotificationsEnableRegistration', true)
    platform.setFlag('app_bar', true)
    await signInOnPhone(page, 'sam', 'android', row.tenantId)
    await openLink(page, row.path(platform))
    await row.write(page)
    // Taken after writing, because `write` may itself lead to another address.
    const address = page.url()
    for (const [way, go] of Object.entries(waysOut)) {
      // Goes by the words in the key, so a new way that uses the bar needs "bottom bar" in its
      // name.
      if (way.includes('bottom bar') && !row.hasBar) continue
      await test.step(way, async () => {
        await go(page, row)
        const question = page.getByText(/^Are you sure you want to (leave|cancel)\?$/)
        // Found by its question, because the page beneath may have a "Cancel" of its own, as the
        // diary's sheet does.
        const dialog = page.locator('ion-modal.dialog').filter({ has: question })
        await expect(question).toBeVisible()
        await dialog.getByRole('button', { name: 'Cancel', exact: true }).click()
        await expect(question).toBeHidden()
        // The browser's back changes the address by itself, so it must have been restored once the
        // question is declined.
        expect(page.url()).toBe(address)
      })
    }
  })
