/*
 * Drives the app in a browser to check what a worker can do with one shift: open it from the day
 * list, answer it in the footer, leave it, and be reminded of it. The tests set up shifts and
 * flags in the `platform` fixture before signing in, then compare what the page shows with what
 * the platform or the page's own records hold. Calls that would leave the page are read back
 * through `page.evaluate`, from `openedAddresses` in the first test and `recordedPhone` in the
 * last.
 */
import type { Page } from '@playwright/test'
import { builtAppFolder, expect, test } from './app'
import { filesFromTheDevice } from './ownFiles'
import { signInOnPhone } from './phone'
import { signIn } from './signIn'
import { allocations, work } from './workday'

/**
 * It has to be `var`: a `let` or `const` here would not become a property of `globalThis`, and the
 * init script assigns it as one.
 */
declare global {
  var openedAddresses: string[]
}

interface Reminder {
  id: number
  schedule?: { at: string }
}

/**
 * `hasText` matches part of the text and ignores case, so a piece of the order's name is enough.
 */
const card = (page: Page, order: string) =>
  page.getByTestId('day-list').locator('ion-card').filter({ hasText: order })
/**
 * More than one Back button can be in the document, and a click on several matches would throw;
 * the last one is taken.
 */
const back = (page: Page) => page.getByRole('button', { name: 'Back' }).last().click()
const footer = (page: Page) => page.locator('.page-footer')

test('a shift is opened from My Day, answered, and left for where the worker was', async ({
  page,
  platform,
}) => {
  // An init script runs before the page's own scripts on every load, so the app only meets this
  // `window.open`. The list also starts empty again with each load.
  await page.addInitScript(() => {
    globalThis.openedAddresses = []
    window.open = (address) => {
      openedAddresses.push(String(address))
      return null
    }
  })
  // Gives undefined until something has been opened, and then the newest address only; hence the
  // polling below.
  const opened = () => page.evaluate(() => openedAddresses.at(-1))
  const answer = (name: string) => footer(page).getByRole('button', { name })
  await filesFromTheDevice(page.context(), builtAppFolder)
  await signIn(page, 'mia')

  const more = card(page, 'Hardstand pavement').getByText('See more')
  await more.scrollIntoViewIfNeeded()
  // Measured after the scroll, since a click scrolls by itself when it must. Otherwise the
  // position compared at the end would not be the one the worker left.
  const before = await more.boundingBox()
  await more.click()
  await expect(page.getByText('Order #4103')).toBeVisible()

  // Without a connection there is what the device knows, and no answer to give; what was typed stays.
  await page.getByRole('button', { name: 'Order Messages' }).click()
  await page.getByText('Send a message...').click()
  const composer = page.getByRole('textbox', { name: 'Send a message...' })
  await composer.fill('On my way')
  await page.context().setOffline(true)
  await expect(page.getByText("You're offline.")).toBeVisible()
  await expect(composer).toHaveValue('On my way')
  await page.locator('ion-modal').getByRole('button', { name: 'Close' }).click()
  await expect(answer('Confirm')).toBeDisabled()
  await expect(page.getByText('Hardstand pavement', { exact: true })).toBeVisible()
  await page.context().setOffline(false)

  await answer('Decline').click()
  await expect(answer('Decline')).toBeHidden()
  // The dialog of the first answer may still be there.
  await expect(async () => {
    // Each pass looks again whether the footer is there, so a click that got through is not
    // repeated. The limit of one second makes a blocked click fail the pass early, and `toPass`
    // starts another.
    if (await footer(page).isVisible()) await answer('Confirm').click({ timeout: 1000 })
    await expect(footer(page)).toBeHidden({ timeout: 3000 })
  }).toPass()
  // The platform's record is read once, without waiting, which works because the hidden footer was
  // awaited first.
  const [, second] = allocations(platform)
  expect(second).toMatchObject({ status: 'confirmed' })

  await page.getByText('Get Directions').first().click()
  await expect.poll(opened).toContain('destination=-27.')
  await back(page)
  // Same x, y, width and height as before: the list came back at its old scroll position. It is
  // polled because the page may still be moving.
  await expect.poll(() => more.boundingBox()).toEqual(before)

  await card(page, 'Bridge deck, span 2').getByText('See more').click()
  await page.getByText('4 Workers').click()
  await page.getByText('Noah Webb').click()
  await expect(page.getByText('noah@example.com')).toBeVisible()
  await page.getByText('0413 555 013').click()
  await expect.poll(opened).toBe('tel:0413 555 013')
})

test('without My Day a shift shows its status and the messages of its order', async ({ page, platform }) => {
  // Flags and status are changed before `signIn`, so that the first load already finds them.
  platform.setFlag('my_day_home_screen', false)
  platform.setFlag('today_is_special', false)
  const { id } = allocations(platform)[0]!
  work(platform).allocations.change(id, { status: 'pending' })
  // The address carries type and number in base64: for id 7, `TrackingAllocation:7` becomes
  // `VHJhY2tpbmdBbGxvY2F0aW9uOjc=`.
  await signIn(page, 'mia', { path: `/#/allocations-two/${btoa(`TrackingAllocation:${id}`)}` })
  await expect(page.locator('ion-chip').getByText('Pending')).toBeVisible()
  await footer(page).getByRole('button', { name: 'Decline' }).click()
  await expect(page.locator('ion-chip').getByText('Declined')).toBeVisible()

  await page.getByText('This is how the formwork looks').click()
  await page.getByText('formwork.png').click()
  await expect(page.getByRole('img', { name: 'formwork.png' })).toBeVisible()
})

test('a shift that is confirmed on the phone gives one reminder, until its worker logs out', async ({
  page,
  platform,
}) => {
  const { id, shiftId } = allocations(platform, 1)[0]!
  work(platform).allocations.change(id, { status: 'pending' })
  const tomorrow = work(platform).now().plus({ days: 1 }).toFormat('ccc d LLL')
  // Compared as milliseconds, so the two sides may write the same moment in different notations.
  const startAt = Date.parse(work(platform).shifts.need(shiftId).startAt)
  // The function runs inside the page and can't see variables of the test, so the name is handed
  // over as an argument.
  const callsOf = (name: string) =>
    page.evaluate((method) => recordedPhone.callsOf<{ notifications: Reminder[] }>(method), name)

  await signInOnPhone(page, 'mia')
  await page.getByTestId('nextDay').click()
  // Without this wait the next tap could land on a card of the day before.
  await expect(page.locator('.day-picker-date')).toHaveText(tomorrow)
  await page.getByTestId('day-list').getByText('See more').click()
  await footer(page).getByRole('button', { name: 'Confirm' }).click()
  await expect(footer(page)).toBeHidden()
  // Other shifts of the days around have theirs.
  const reminders = async () =>
    (await callsOf('LocalNotifications.schedule'))
      .flatMap(({ notifications }) => notifications)
      .filter(({ schedule }) => Date.parse(schedule!.at) === startAt - 5 * 60_000)
  // A shift that starts at 07:00 is matched by a reminder for 06:55. A second one for the same
  // moment would make the length 2.
  await expect.poll(reminders).toHaveLength(1)
  const [{ id: notificationId }] = (await reminders()) as [{ id: number }]

  // Back to the first day, so that the expectation after the tapped notification can't be true
  // already.
  await page.getByRole('button', { name: 'Go home' }).click()
  await page.getByTestId('previousDay').click()
  // The event holds nothing but the id, so the app has to find the right day from that alone.
  await page.evaluate(
    (notification) =>
      recordedPhone.play('LocalNotifications', 'localNotificationActionPerformed', { notification }),
    { id: notificationId },
  )
  await expect(page.locator('.day-picker-date')).toHaveText(tomorrow)

  await page.getByRole('button', { name: 'My Profile' }).click()
  await page.getByRole('button', { name: 'Log Out' }).click()
  await expect
    .poll(async () => (await callsOf('LocalNotifications.cancel')).flatMap((call) => call.notifications))
    .toContainEqual({ id: notificationId })
})
