import type { Page } from '@playwright/test'
import type { RunningPlatform } from '../local-platform/index'
import { expect, test } from './app'
import { signIn } from './signIn'
import { work } from './workday'

const NOAH = 13
const ORDER = 4101

const sheet = (page: Page) => page.locator('ion-modal').filter({ visible: true }).last()
const staff = (page: Page) => page.locator('.allocation-avatar-item')
const tap = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).click()

const openShifts = (page: Page) =>
  signIn(page, 'sam', { tenantId: 'ridgeline', path: `/#/myitems/orders/${ORDER}/shifts` })

/** The card of the plant operators, so many days from today. */
function shift(page: Page, platform: RunningPlatform, days: number) {
  const heading = work(platform).now().plus({ days }).setLocale('en').toFormat('cccc, LLLL d, y')
  const day = page.locator('section').filter({ hasText: heading })
  return day.locator('.shift-card').filter({ hasText: 'Plant operator' })
}

/** Chooses somebody whom the server doesn't recommend. */
async function pickOther(page: Page, what: 'Workers' | 'Assets', name: string) {
  await sheet(page).getByText(`Show Other ${what}`).click()
  await sheet(page).getByText(name).click()
}

async function swipeAway(page: Page, name: string) {
  const row = staff(page).filter({ hasText: name })
  // The first row shows by itself what is behind it.
  await expect(page.locator('.hinting')).toHaveCount(0)
  const { x, y, width, height } = (await row.boundingBox())!
  await page.mouse.move(x + width - 60, y + height / 2)
  await page.mouse.down()
  await page.mouse.move(x + 100, y + height / 2, { steps: 5 })
  await page.mouse.up()
  await row.getByRole('button', { name: 'Remove' }).click()
  await expect(row).toHaveCount(0)
}

for (const zone of ['Australia/Sydney', 'America/Denver'])
  test.describe(`in ${zone}`, () => {
    test.use({ timezoneId: zone })

    test('a supervisor staffs a shift', async ({ page, platform }) => {
      const card = shift(page, platform, 1)
      await openShifts(page)
      await expect(card).toContainText('7:00 AM - 3:30 PM')
      await expect(card).toContainText('1 / 3')
      await card.click()

      // An operator in, a worker in, and whoever was there out.
      const before = await staff(page).locator('.body-1').innerText()
      await tap(page, 'Add New')
      await page.getByRole('button', { name: 'Add Worker & Asset' }).click()
      await pickOther(page, 'Assets', 'Water cart')
      await pickOther(page, 'Workers', 'Dana Kovac')
      await expect(staff(page).first()).toContainText(/Dana Kovac\s*Water cart/)
      await tap(page, 'Add New')
      await page.getByRole('button', { name: 'Add Worker', exact: true }).click()
      await expect(sheet(page).getByText('Ewan Price')).toBeVisible()
      await expect(sheet(page).getByText('Dana Kovac')).toHaveCount(0)
      await sheet(page).getByText('Ewan Price').click()
      await swipeAway(page, before)

      platform.fail({ operation: 'deleteMultipleAllocations', noAnswer: 'lost', times: 1 })
      platform.fail({ operation: 'allocateResources', status: 409, message: 'No', times: 1 })
      await tap(page, 'Save')
      await expect(page.getByText('Unable to save the Shift')).toBeVisible()
      await expect(staff(page)).toHaveCount(2)
      platform.fail({ operation: 'allocateResources', noAnswer: 'lost', times: 1 })
      await tap(page, 'Save')
      await expect(page.getByText('Shift was successfully saved')).toBeVisible()
      const isStaffed = async () => {
        await expect(card).toContainText('2 / 3')
        await expect(card.locator('ion-icon[color=warning]')).toHaveCount(1)
        await expect(card.locator('ion-icon[color=success]')).toHaveCount(1)
      }
      await isStaffed()
      await page.reload()
      await isStaffed()

      await card.click()
      await staff(page).filter({ hasText: 'Dana Kovac' }).click()
      await expect(page.getByText('Existing worker allocation')).toBeVisible()
      await page.goBack()
      await expect(staff(page)).toHaveCount(2)
    })

    test('a supervisor pushes the day’s work to tomorrow', async ({ page, platform }) => {
      const world = work(platform)
      const todays = world.shifts.find(
        ({ startAt, description }) =>
          startAt.startsWith(world.today()) && description.startsWith('Plant operator, bridge'),
      )!
      world.shifts.change(todays.id, { workersRequired: 7 })
      // The push itself makes it longer than one that can be pushed.
      const end = world.now().startOf('day').plus({ days: 90, hours: 17 })
      world.orders.change(ORDER, { endAt: end.toFormat("yyyy-MM-dd'T'HH:mm:ssZZ") })
      await openShifts(page)
      await expect(shift(page, platform, 1)).toContainText('1 / 3')
      await tap(page, 'Push Today’s Shifts to Tomorrow')
      platform.fail({ operation: 'pushOrderShifts', noAnswer: 'lost', times: 1 })
      await tap(page, 'Confirm')
      await expect(page.getByText('The shifts have been successfully pushed')).toBeVisible()
      await expect(page.getByText('The shifts have been successfully pushed')).toBeHidden()
      for (const day of [0, 1]) await expect(shift(page, platform, day)).toContainText('1 / 7')
      await expect(shift(page, platform, 2)).toContainText('1 / 3')

      world.orders.change(ORDER, { status: 'CONFIRMED' })
      await page.reload()
      await tap(page, 'Push Today’s Shifts to Tomorrow')
      await expect(page.getByText('This order is CONFIRMED and the shifts cannot be moved')).toBeVisible()
    })

    test('a worker asks for a shift of another day', async ({ page, platform }) => {
      const day = work(platform).now().plus({ days: 2 }).setLocale('en')
      await signIn(page, 'noah', { path: '/#/menu' })
      await page.getByText('Orders', { exact: true }).click()
      await page
        .locator('.date-card')
        .filter({ hasText: new RegExp(`^${day.toFormat('cccd')}$`) })
        .click()
      const order = page.locator('.worker-order').filter({ hasText: 'Hardstand pavement' })
      await order.getByText('Shifts Scheduled').click()

      const wanted = page
        .locator('section')
        .filter({ hasText: day.toFormat('cccc, LLLL d, y') })
        .locator('.requestable-shift')
        .filter({ hasText: 'Truck driver' })
      platform.fail({ operation: 'workerRequestShift', status: 409, message: 'No', times: 1 })
      await wanted.getByText('Request +').click()
      await expect(page.getByText(`Unable to request the Shift on ${day.toFormat('LLL d, y')}`)).toBeVisible()
      platform.fail({ operation: 'workerRequestShift', noAnswer: 'lost', times: 1 })
      await wanted.getByText('Request +').click()
      await expect(wanted.getByText('Requested')).toBeVisible()
      const [request] = work(platform).shiftRequests.all()
      expect(request!.userId).toBe(NOAH)
      expect(work(platform).shifts.need(request!.shiftId).startAt).toContain(day.toISODate())

      await page.goBack()
      await expect(page.locator('.date-card.selected')).toContainText(String(day.day))
      await order.getByText('Shifts Scheduled').click()
      await expect(wanted.getByText('Requested')).toBeVisible()
    })

    test('a supervisor looks into an order of the day and its messages', async ({ page, platform }) => {
      await signIn(page, 'sam', { tenantId: 'ridgeline' })
      await page.getByText('Tap to see').click()
      const card = page.locator('ion-card').filter({ hasText: 'Order #4101' })
      platform.fail({ operation: 'getSupervisorSiteDiary', status: 500 })
      await card.getByRole('button', { name: 'See More' }).click()
      await expect(page.getByText('Unable to load. Check your network')).toBeVisible()
      platform.recover()
      await tap(page, 'Retry')
      const today = work(platform).now().setLocale('en').toFormat('LLLL d, y')
      await expect(page.getByText(today, { exact: true })).toBeVisible()
      await expect(page.getByText('7:00 AM - 3:30 PM')).toBeVisible()
      // The house leads to the day, the way back to where one was.
      await page.getByTestId('home-button').click()
      await expect(page.getByText('Tap to see')).toBeVisible()
      await expect(page.getByText('Other Orders')).toBeHidden()
      await page.goBack()
      await page.getByRole('button', { name: 'Order Messages' }).click()
      await expect(sheet(page).getByText('Concrete is booked for 7:30')).toBeVisible()
    })
  })
