import type { Page } from '@playwright/test'
import { DateTime } from 'luxon'
import { expect, test } from './app'
import { signIn } from './signIn'
import { allocations, setClock, work } from './workday'

const day = (page: Page) => page.getByTestId('day-list')
const cards = (page: Page) => day(page).locator('ion-card')
const dailyTotal = (page: Page) => page.getByTestId('hours-strip').locator('.hours-counter').first()

test('the day shows shifts and timesheets in order of time, and the hours of the day and the week', async ({
  page,
  platform,
}) => {
  await setClock(page, platform, '08:00')
  await signIn(page, 'mia')
  await expect(cards(page)).toHaveCount(2)
  await expect(cards(page).first()).toContainText('Bridge deck, span 2')
  await expect(cards(page).first()).toContainText('Check In')
  await expect(cards(page).last()).toContainText('Hardstand pavement')
  await expect(dailyTotal(page)).toContainText('-')

  // Three days ago: a signed timesheet of 8 and a half hours.
  for (let i = 0; i < 3; i++) await page.getByTestId('previousDay').click()
  await expect(dailyTotal(page)).toContainText('8hrs 30mins')
  await expect(page.getByTestId('timesheet-status')).toContainText('Submitted')

  await page.getByTestId('hours-strip').click()
  const today = work(platform).now()
  const shown = today.minus({ days: 3 })
  const letters = Array.from(
    { length: 7 },
    (_, i) => shown.startOf('week').plus({ days: i }).toFormat('cccc')[0],
  )
  await expect(page.locator('.hours-day > div:first-child')).toHaveText(letters as string[])
  await expect(page.locator('.hours-day').nth(shown.weekday - 1)).toContainText('8:30')
})

test('a swipe, the calendar and the house lead to other days', async ({ page, platform }) => {
  await signIn(page, 'mia')
  const today = work(platform).now()
  const date = page.locator('.day-picker-date')
  await expect(cards(page)).toHaveCount(2)
  // The neighbouring days come a moment after the day itself.
  await page.locator('.day-pager.swiper-initialized').waitFor()

  const swipe = async (from: number, to: number) => {
    await page.mouse.move(from, 500)
    await page.mouse.down()
    await page.mouse.move(to, 500, { steps: 8 })
    await page.mouse.up()
  }
  await swipe(340, 40)
  await expect(date).toHaveText(today.plus({ days: 1 }).toFormat('ccc d LLL'))
  await expect(cards(page)).toHaveCount(1)
  await swipe(40, 340)
  await expect(date).toHaveText(today.toFormat('ccc d LLL'))
  await expect(cards(page)).toHaveCount(2)

  await date.click()
  const next = today.day < 15 ? today.plus({ days: 3 }) : today.minus({ days: 3 })
  await page.locator('ion-modal').getByText(String(next.day), { exact: true }).click()
  await expect(date).toHaveText(next.toFormat('ccc d LLL'))
  await page.getByTestId('home-button').click()
  await expect(date).toHaveText(today.toFormat('ccc d LLL'))
})

test('a day that is on its way never seems unknown, and one left open over midnight is yesterday', async ({
  page,
  platform,
}) => {
  await setClock(page, platform, '23:55')
  await page.addInitScript(() => {
    new MutationObserver(() => {
      if (document.querySelector('.day-notice')) document.documentElement.dataset.wasUnknown = ''
    }).observe(document, { childList: true, subtree: true })
  })
  await signIn(page, 'mia')
  await expect(cards(page)).toHaveCount(2)
  await expect(page.locator('html')).not.toHaveAttribute('data-was-unknown')

  await expect(page.locator('.my-day-header')).toContainText('Today')
  await page.clock.fastForward('00:10:00')
  await expect(page.locator('.my-day-header')).toContainText('Yesterday')
})

test('a shift is confirmed, and another one declined', async ({ page, platform }) => {
  await signIn(page, 'mia')
  await day(page).getByRole('button', { name: 'Confirm' }).click()
  await expect(page.getByText('successfully confirmed')).toBeVisible()
  await expect(day(page).getByRole('button', { name: 'Confirm' })).toHaveCount(0)
  expect(allocations(platform, 0).map(({ status }) => status)).toEqual(['confirmed', 'confirmed'])

  await expect(page.getByText('successfully confirmed')).toBeHidden()
  await page.getByTestId('nextDay').click()
  await day(page).getByRole('button', { name: 'Decline' }).click()
  await expect(day(page).getByText('Declined')).toBeVisible()
  await expect(day(page).getByRole('button', { name: 'Decline' })).toHaveCount(0)
  expect(allocations(platform, 1).map(({ status }) => status)).toEqual(['declined'])
})

test('an answer that the server refuses changes nothing', async ({ page, platform }) => {
  await signIn(page, 'mia')
  platform.fail({
    operation: 'confirmDailyLogTrackingAllocation',
    errors: ['The shift is full'],
    withoutData: true,
  })
  await day(page).getByRole('button', { name: 'Confirm' }).click()
  await expect(page.getByText('The shift is full')).toBeVisible()
  await page.getByRole('button', { name: 'OK' }).click()
  await expect(day(page).getByRole('button', { name: 'Decline' })).toBeVisible()
})

test.describe('a check-in is offered', () => {
  const checkIn = (page: Page) => page.getByTestId('check-in-button')
  const addTimesheet = (page: Page) => page.getByTestId('add-timesheet-button')

  test('not before the three hours, and then without a touch', async ({ page, platform }) => {
    await setClock(page, platform, '11:55', { from: '15:00', to: '20:00' })
    await signIn(page, 'mia')
    await expect(cards(page)).toHaveCount(2)
    await expect(checkIn(page)).toHaveCount(0)
    await expect(addTimesheet(page)).toHaveCount(0)
    await page.clock.fastForward('00:06:00')
    await expect(checkIn(page)).toBeVisible()
  })
  test('in the last minutes of the window', async ({ page, platform }) => {
    await setClock(page, platform, '17:55', { from: '07:00', to: '15:00' })
    await signIn(page, 'mia')
    await expect(checkIn(page)).toBeVisible()
  })
  test('not after it: then a timesheet can be added', async ({ page, platform }) => {
    await setClock(page, platform, '18:05', { from: '07:00', to: '15:00' })
    await signIn(page, 'mia')
    await expect(addTimesheet(page)).toBeVisible()
    await expect(checkIn(page)).toHaveCount(0)
  })
  test('not by a tenant that wants none', async ({ page, platform }) => {
    await setClock(page, platform, '08:00')
    platform.setSetting('ridgeline', 'mobile_checkinout', 0)
    await signIn(page, 'mia')
    await expect(addTimesheet(page)).toBeVisible()
    await expect(checkIn(page)).toHaveCount(0)
  })
})

test('a supervisor sees the supervised orders beside the own work', async ({ page }) => {
  await signIn(page, 'sam', { tenantId: 'ridgeline' })
  const own = cards(page).filter({ hasText: 'Trunk main' })
  await expect(own).toContainText('Site supervisor')
  await expect(own).toContainText('Check In')
  await expect(own.getByTestId('site-diary')).toHaveCount(1)
  await day(page).getByText('Tap to see').click()
  const others = page.locator('ion-modal')
  await expect(others.getByText('Bridge deck, span 2')).toBeVisible()
  await others.locator('ion-card').filter({ hasText: 'Bridge deck' }).getByTestId('site-diary').click()
  const today = DateTime.now().setZone('Australia/Brisbane').toISODate()
  await expect(page).toHaveURL(new RegExp(`#/siteDiary-next/.+_${today}$`))
  await expect(page.getByText('Other Orders')).toHaveCount(0)

  // The list stands open as it was left.
  await page.getByRole('button', { name: 'Back' }).click()
  await expect(others.getByText('Other Orders')).toBeVisible()
  await others.getByRole('button', { name: 'Back' }).click()
  await expect(others).toBeHidden()
})

test('home leads out of the search that lies over the day', async ({ page }) => {
  await signIn(page, 'mia')
  await page.getByTestId('search-icon-button').click()
  const field = page.getByRole('searchbox')
  await field.fill('4101')
  await expect(page.getByText('Search in Orders')).toBeVisible()
  await page.getByTestId('home-button').click()
  await expect(cards(page).first()).toBeVisible()
  await expect(page.getByText('Search in Orders')).toHaveCount(0)
  await page.getByTestId('search-icon-button').click()
  await expect(field).toHaveValue('')

  // Nor does it come back by itself, however fast it is left.
  await field.pressSequentially('41')
  await page.getByTestId('home-button').click()
  await page.waitForTimeout(700)
  await page.getByTestId('menu-button').click()
  await page.getByTestId('home-button').click()
  await expect(cards(page).first()).toBeVisible()
  await expect(page.getByText('Search in Orders')).toHaveCount(0)
})

test('a silent server takes nothing from the day, and an unknown day can be asked for again', async ({
  page,
  platform,
}) => {
  await signIn(page, 'mia')
  await expect(cards(page)).toHaveCount(2)
  platform.fail({ path: '/dashboard/graphql', noAnswer: 'unsent' })
  await page.getByTestId('menu-button').click()
  await page.getByTestId('home-button').click()
  await expect(cards(page)).toHaveCount(2)
  await page.waitForTimeout(1000)
  await expect(cards(page)).toHaveCount(2)

  for (let i = 0; i < 4; i++) await page.getByTestId('nextDay').click()
  await expect(day(page).getByText('Unable to load.')).toBeVisible()
  platform.recover()
  await day(page).getByRole('button', { name: 'Retry' }).click()
  await expect(cards(page)).toHaveCount(1)
})

for (const [width, height] of [
  [360, 640],
  [844, 390],
] as const) {
  test(`a phone of ${width} × ${height} shows the whole date, the shift, and the way out of the calendar`, async ({
    page,
  }) => {
    await page.setViewportSize({ width, height })
    await signIn(page, 'mia')
    const today = page.locator('.day-picker-button')
    await expect(page.getByText('Bridge deck, span 2').first()).toBeInViewport({ ratio: 1 })
    await page.clock.setSystemTime(DateTime.now().plus({ years: 1 }).toJSDate())
    await page.getByTestId('nextDay').click()
    await expect(today).toHaveText(/\d{4}/)
    await expect(today).toBeInViewport({ ratio: 1 })

    await today.click()
    const cancel = page.locator('ion-modal').getByRole('button', { name: 'Cancel' })
    await expect(cancel).toBeInViewport({ ratio: 1 })
    await cancel.click()
    await expect(cancel).toBeHidden()
  })
}

test('an iPhone, whose lists bounce, asks for the day again when it is pulled down', async ({
  page,
  platform,
}) => {
  // By this the kit knows one; its bounce has to be played.
  await page.addInitScript(() => {
    const supports = CSS.supports.bind(CSS) as (condition: string) => boolean
    CSS.supports = (condition: string) => condition.includes('apple-pay-logo') || supports(condition)
    localStorage.setItem('ui-forced-mode', 'ios')
  })
  const thumb = await page.context().newCDPSession(page)
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', y?: number) =>
    thumb.send('Input.dispatchTouchEvent', { type, touchPoints: y ? [{ x: 200, y }] : [] })
  const bounce = (pixels: number) =>
    day(page).evaluate((list, scrollTop) => {
      Object.defineProperty(list, 'scrollTop', { configurable: true, value: scrollTop })
      list.dispatchEvent(new Event('scroll'))
    }, -pixels)
  await signIn(page, 'mia')
  await expect(cards(page)).toHaveCount(2)
  const refresher = page.locator('ion-refresher.refresher-native')
  // It lies over the first card.
  await expect(refresher).toHaveCSS('background-color', 'rgba(0, 0, 0, 0)')

  const asked = () => platform.arrived('getWorkerDayByDate').length
  const before = asked()
  await expect(async () => {
    await touch('touchStart', 300)
    for (const y of [320, 400, 500]) await touch('touchMove', y)
    await bounce(200)
    await page.waitForTimeout(100)
    await touch('touchEnd')
    await bounce(0)
    expect(asked()).toBeGreaterThan(before)
  }).toPass({ timeout: 60_000 })
  await expect(refresher).not.toHaveClass(/refresher-(ready|refreshing)/)
})
