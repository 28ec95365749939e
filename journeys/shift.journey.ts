import type { Page } from '@playwright/test'
import type { RunningPlatform } from '../local-platform/index'
import { expect, test } from './app'
import { signInOnPhone } from './phone'
import { inTheApp, signIn } from './signIn'
import { checkIn, MIA, running, setClock, signInToWork, work } from './workday'

const day = (page: Page) => page.getByTestId('day-list')
const offlineMark = (page: Page) => page.locator('.my-day-offline')
const status = (page: Page) => page.getByTestId('timesheet-status')

async function startActivity(page: Page, activity: string) {
  await page.getByTestId('newActivityButton').click()
  await page.locator('ion-modal').getByText(activity).click()
  await page.locator('ion-modal').getByRole('button', { name: 'Start' }).click()
  await expect(running(page)).toContainText(activity)
}

/** Checks out, and comes back from the timesheet that opens. */
async function checkOut(page: Page) {
  await page.getByTestId('checkOutButton').click()
  await expect(page).toHaveURL(/#\/timesheet\//)
  await expect(page.getByText('successfully checked out of')).toBeHidden()
  await page.getByRole('button', { name: 'Back', exact: true }).click()
  await expect(status(page).first()).toBeVisible()
}

/** Today's timesheet as the server has it: what was done, and for how many minutes. */
function entriesAtServer(platform: RunningPlatform) {
  const { timesheets, activities } = work(platform)
  const today = work(platform).today()
  const found = timesheets.where(({ userId, date }) => userId === MIA && date === today)
  expect(found).toHaveLength(1)
  const { entries } = found[0]!
  entries.slice(1).forEach(({ startAt }, i) => expect(startAt).toBe(entries[i]!.endAt))
  const minutes = (text: string) => Date.parse(text) / 60_000
  return entries.map(({ activityId, startAt, endAt }) => [
    activities.need(activityId).name,
    Math.round(minutes(endAt!) - minutes(startAt!)),
  ])
}

test('a worker gets through a shift: activities and a break that touch, and the right hours', async ({
  page,
  platform,
}) => {
  await setClock(page, platform, '08:00')
  await signIn(page, 'mia')
  await checkIn(page, 'Formwork')

  await page.clock.fastForward('02:00:00')
  await expect(page.getByRole('timer')).toHaveText(/^2:00:/)
  await page.reload()
  await inTheApp(page)
  await expect(running(page)).toContainText('Formwork')
  await expect(page.getByRole('timer')).toHaveText(/^2:00:/)

  await page.getByTestId('breakButton').click()
  await expect(running(page)).toContainText('End Break')
  await page.clock.fastForward('00:30:00')
  await page.getByTestId('breakButton').click()
  await expect(running(page)).toContainText('Formwork')
  await page.clock.fastForward('01:15:00')
  await startActivity(page, 'Steel fixing')
  await expect(day(page).locator('ion-card').first()).toContainText('8:00 AM - In Progress')
  await page.clock.fastForward('03:00:00')
  await checkOut(page)

  await expect(status(page)).toContainText('Pending Submission')
  await expect(running(page)).toHaveCount(0)
  expect(entriesAtServer(platform)).toEqual([
    ['Formwork', 120],
    ['Break', 30],
    ['Formwork', 75],
    ['Steel fixing', 180],
  ])
})

test('the same without a connection: the server has one truth with the device as soon as there is one', async ({
  page,
  platform,
  context,
}) => {
  await setClock(page, platform, '08:00')
  await signInToWork(page)
  await page.getByTestId('nextDay').click()
  await expect(day(page).getByRole('button', { name: 'Decline' })).toBeVisible()
  await page.getByTestId('previousDay').click()

  await context.setOffline(true)
  await expect(offlineMark(page)).toBeVisible()
  await day(page).getByRole('button', { name: 'Confirm' }).click()
  await expect(day(page).getByRole('button', { name: 'Confirm' })).toHaveCount(0)
  await expect(page.getByText('successfully confirmed')).toBeVisible()
  await expect(page.getByText('successfully confirmed')).toBeHidden()
  await page.getByTestId('nextDay').click()
  await day(page).getByRole('button', { name: 'Decline' }).click()
  await expect(day(page).getByText('Declined')).toBeVisible()
  await page.getByTestId('previousDay').click()

  await checkIn(page, 'Formwork')
  await page.clock.fastForward('02:00:00')
  await page.getByTestId('breakButton').click()
  await expect(running(page)).toContainText('End Break')
  await page.clock.fastForward('00:30:00')
  await page.reload()
  await inTheApp(page)
  await expect(running(page)).toContainText('End Break')
  await expect(page.getByRole('timer')).toHaveText(/^0:30:/)
  await page.getByTestId('breakButton').click()
  await expect(running(page)).toContainText('Formwork')
  await page.clock.fastForward('03:00:00')
  await checkOut(page)
  await expect(status(page)).toContainText('Pending Submission')
  expect(platform.arrived('saveDailyLogTimesheet')).toEqual([])

  await context.setOffline(false)
  await expect(page.getByText("You're back online.")).toBeVisible()
  // The older lists follow what was sent.
  await expect(page.getByText("You're back online.")).toBeHidden()
  await expect(offlineMark(page)).toBeHidden()
  expect(entriesAtServer(platform)).toEqual([
    ['Formwork', 120],
    ['Break', 30],
    ['Formwork', 180],
  ])
  await page.reload()
  await inTheApp(page)
  await expect(status(page)).toHaveCount(1)
  await expect(status(page)).toContainText('Pending Submission')
  const statuses = work(platform)
    .allocations.where(({ userId }) => userId === MIA)
    .map((allocation) => allocation.status)
  expect(statuses.filter((one) => one === 'pending')).toEqual([])
})

test('the choice of an activity stays open when the connection returns', async ({
  page,
  platform,
  context,
}) => {
  await setClock(page, platform, '08:00')
  await signIn(page, 'mia')
  await checkIn(page, 'Formwork')
  await page.getByTestId('newActivityButton').click()
  const picker = page.locator('ion-modal').getByText('Select Activity')
  await expect(picker).toBeVisible()
  await context.setOffline(true)
  await expect(offlineMark(page)).toBeVisible()
  const asked = platform.arrived('getWorkerDayByDate').length
  await context.setOffline(false)
  await expect.poll(() => platform.arrived('getWorkerDayByDate').length).toBeGreaterThan(asked)
  await expect(offlineMark(page)).toBeHidden()
  await expect(picker).toBeVisible()
})

test('who forgot to check out yesterday has stopped there when work begins today', async ({
  page,
  platform,
}) => {
  await setClock(page, platform, '08:00')
  await signIn(page, 'mia')
  await page.getByTestId('previousDay').click()
  await expect(running(page)).toBeVisible()
  await page.getByTestId('nextDay').click()
  await checkIn(page, 'Formwork')

  const forgotten = work(platform).timesheets.find(
    ({ userId, date }) => userId === MIA && date === work(platform).now().minus({ days: 1 }).toISODate(),
  )!
  const today = work(platform)
    .timesheets.where(({ userId }) => userId === MIA)
    .at(-1)!
  await expect.poll(() => forgotten.entries.at(-1)!.endAt).toBe(today.entries[0]!.startAt)

  await page.getByTestId('previousDay').click()
  await expect(page.getByTestId('resumeButton')).toBeVisible()
  await checkOut(page)
  await expect(status(page)).toContainText('Pending Submission')
  await page.getByTestId('nextDay').click()
  await expect(running(page)).toContainText('Formwork')
})

test('a double tap counts once', async ({ page, platform }) => {
  await setClock(page, platform, '08:00')
  await signIn(page, 'mia')
  await day(page).getByRole('button', { name: 'Confirm' }).dblclick()
  await expect(page.getByText('successfully confirmed')).toBeVisible()
  await expect(page.getByText('successfully confirmed')).toBeHidden()
  expect(platform.arrived('confirmDailyLogTrackingAllocation')).toHaveLength(1)

  await page.getByTestId('check-in-button').first().dblclick()
  await page.locator('ion-modal').getByText('Formwork').click()
  await page.locator('ion-modal').getByRole('button', { name: 'Start' }).dblclick()
  await expect(page.getByText('successfully checked into')).toBeVisible()
  await expect(page.getByText('successfully checked into')).toBeHidden()
  expect(platform.arrived('saveDailyLogTimesheet')).toHaveLength(1)

  await page.clock.fastForward('02:00:00')
  await page.getByTestId('breakButton').dblclick()
  await expect(running(page)).toContainText('End Break')
  await page.clock.fastForward('00:30:00')
  await page.getByTestId('breakButton').dblclick()
  await expect(running(page)).toContainText('Formwork')
  await page.clock.fastForward('01:00:00')
  await page.getByTestId('checkOutButton').dblclick()
  await expect(page).toHaveURL(/#\/timesheet\//)
  expect(entriesAtServer(platform)).toEqual([
    ['Formwork', 120],
    ['Break', 30],
    ['Formwork', 60],
  ])
})

test('a night shift belongs to the day on which it began', async ({ page, platform }) => {
  const noah = 13
  const today = work(platform).now()
  await setClock(page, platform, '20:55')
  await signIn(page, 'noah')
  const night = day(page).locator('ion-card').filter({ hasText: '9:00 PM - 5:00 AM' })
  await night.getByTestId('check-in-button').click()
  await page.locator('ion-modal').getByRole('button', { name: 'Start' }).click()
  await expect(running(page)).toBeVisible()
  await expect(page.getByText('successfully checked into')).toBeHidden()
  await page.clock.fastForward('05:00:00')
  await page.reload()
  await inTheApp(page)
  await expect(running(page)).toBeVisible()
  await page.clock.fastForward('03:00:00')
  await checkOut(page)

  const timesheet = work(platform)
    .timesheets.where(({ userId }) => userId === noah)
    .at(-1)!
  expect(timesheet.date).toBe(today.toISODate())
  expect(timesheet.entries[0]!.endAt).toContain(today.plus({ days: 1 }).toISODate())
  await expect(day(page).locator('ion-card').filter({ hasText: '8:55 PM - 4:55 AM' })).toBeVisible()
  await page.getByTestId('nextDay').click()
  await expect(status(page)).toHaveCount(0)
})

test('what the server refuses can be done again', async ({ page, platform }) => {
  const refusal = { status: 200, body: { data: null, errors: [{ message: 'The period is closed' }] } }
  const readRefusal = async () => {
    await expect(page.getByText('The period is closed')).toBeVisible()
    await page.getByRole('button', { name: 'OK' }).click()
    await expect(page.getByText('The period is closed')).toBeHidden()
    platform.recover()
  }
  await setClock(page, platform, '08:00')
  await signIn(page, 'noah')
  platform.fail({ operation: 'saveDailyLogTimesheet', ...refusal })
  await page.getByTestId('check-in-button').first().click()
  await page.locator('ion-modal').getByRole('button', { name: 'Start' }).click()
  await readRefusal()
  await expect(running(page)).toHaveCount(0)
  await checkIn(page, 'Formwork')

  platform.fail({ operation: 'updateDailyLogTimesheet', ...refusal })
  await page.getByTestId('checkOutButton').click()
  await readRefusal()
  await expect(running(page)).toContainText('Formwork')
  await checkOut(page)
  await expect(status(page)).toContainText('Pending Submission')
})

test('a phone reminds of the check-out, and a tap on that shows the day', async ({ page, platform }) => {
  await setClock(page, platform, '08:00')
  await signInOnPhone(page, 'mia')
  await page.evaluate(() =>
    recordedPhone.answer('LocalNotifications.requestPermissions', () => ({ display: 'granted' })),
  )
  await checkIn(page, 'Formwork')
  const reminders = () =>
    page.evaluate(() =>
      recordedPhone
        .callsOf<{ notifications: { id: number; body: string; schedule: { at: Date } }[] }>(
          'LocalNotifications.schedule',
        )
        .flatMap(({ notifications }) => notifications)
        .map(({ id, body, schedule }) => ({
          id,
          body,
          at: new Date(schedule.at).toTimeString().slice(0, 5),
        })),
    )
  await expect
    .poll(async () => (await reminders()).at(-1))
    .toMatchObject({
      body: expect.stringContaining('don’t forget to check out'),
      at: '15:25',
    })

  await page.getByTestId('nextDay').click()
  const { id } = (await reminders()).at(-1)!
  await page.evaluate(
    (notification) =>
      recordedPhone.play('LocalNotifications', 'localNotificationActionPerformed', { notification }),
    { id },
  )
  await expect(running(page)).toContainText('Formwork')
  await expect(page.getByTestId('home-button')).toBeVisible()
})
