import type { Page } from '@playwright/test'
import { Duration } from 'luxon'
import type { RunningPlatform } from '../local-platform/index'
import { builtAppFolder, expect } from './app'
import { filesFromTheDevice } from './ownFiles'
import { signIn } from './signIn'

export const MIA = 11

export const work = (platform: RunningPlatform) => platform.world.of('ridgeline')

/** A worker's allocations of a day, counted from today, as the server has them. */
export function allocations(platform: RunningPlatform, days = 0, userId = MIA) {
  const date = work(platform).now().plus({ days }).toISODate()!
  const { allocations: all, shifts } = work(platform)
  return all.where((one) => one.userId === userId && shifts.need(one.shiftId).startAt.startsWith(date))
}

/** "01:30:00" or a number of them. */
const milliseconds = (ticks: number | string) =>
  typeof ticks === 'number' ? ticks : Duration.fromISOTime(ticks).toMillis()

/**
 * Sets the worker's and the platform's clock to an hour of today, "08:00", and the first shift to its usual time, so that the journey is
 * the same at any hour. Time can then be passed with `page.clock`; the sign-in lasts as long.
 */
export async function setClock(
  page: Page,
  platform: RunningPlatform,
  time: string,
  shift = { from: '07:00', to: '15:30' },
) {
  const today = work(platform).now()
  const at = (clock: string) => `${today.toISODate()}T${clock}:00${today.toFormat('ZZ')}`
  const { shiftId } = allocations(platform)[0]!
  work(platform).shifts.change(shiftId, { startAt: at(shift.from), endAt: at(shift.to) })
  platform.lifetimes.accessToken = platform.lifetimes.serviceToken = 7 * 24 * 3600
  await page.clock.install({ time: at(time) })

  let ahead = Date.parse(at(time)) - Date.now()
  platform.clock = () => Date.now() + ahead
  const fastForward = page.clock.fastForward.bind(page.clock)
  page.clock.fastForward = async (ticks) => {
    const later = ahead + milliseconds(ticks)
    // An answer of this moment would tell the time of neither side of it.
    ahead = NaN
    await fastForward(ticks)
    ahead = later
  }
}

/** Mia signs in on a phone, which may lose its connection at once. Gives the button to check in. */
export async function signInToWork(page: Page) {
  await filesFromTheDevice(page.context(), builtAppFolder)
  await signIn(page, 'mia')
  const checkIn = page.getByTestId('check-in-button').first()
  await expect(checkIn).toBeVisible()
  return checkIn
}

/** Mia loses the connection and starts work on her first shift. Gives the button to do so, for when it is back. */
export async function startWorkOffline(page: Page) {
  const checkIn = await signInToWork(page)
  await page.context().setOffline(true)
  await checkIn.click()
  await page.locator('ion-modal').getByText('Formwork').click()
  await page.locator('ion-modal').getByRole('button', { name: 'Start' }).click()
  await expect(page.getByTestId('checkOutButton')).toBeVisible()
  return checkIn
}

export const running = (page: Page) => page.getByTestId('running-timesheet')

/** Begins the first shift of the day that is shown. */
export async function checkIn(page: Page, activity: string) {
  await page.getByTestId('check-in-button').first().click()
  await page.locator('ion-modal').getByText(activity).click()
  await page.locator('ion-modal').getByRole('button', { name: 'Start' }).click()
  await expect(running(page)).toContainText(activity)
  await expect(page.getByText('successfully checked into')).toBeHidden()
}
