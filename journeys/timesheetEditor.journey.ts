import type { Page } from '@playwright/test'
import type { RunningPlatform } from '../local-platform/index'
import { changeTimesheet } from '../local-platform/world/timesheets'
import { expect, test } from './app'
import { stored } from './deviceStorage'
import { drawSignature } from './drawSignature'
import { signInOnPhone } from './phone'
import { inTheApp, signIn } from './signIn'
import { MIA, work } from './workday'

/** Mia has worked today without a shift, and has saved her hours. */
function addWorkedDay(platform: RunningPlatform) {
  const { timesheets, activities } = work(platform)
  const today = work(platform).now()
  const at = (clock: string) => `${today.toISODate()}T${clock}:00${today.toFormat('ZZ')}`
  const entry = (name: string, from: string, to: string) => ({
    id: work(platform).newId(),
    activityId: activities.find((activity) => activity.name === name)!.id,
    startAt: at(from),
    endAt: at(to),
    minutes: null,
  })
  const { id: _, ...saved } = timesheets.find(({ userId, completedAt }) => userId === MIA && !completedAt)!
  return timesheets.add({
    ...saved,
    date: today.toISODate()!,
    allocationId: null,
    assetTimes: [],
    allowanceIds: [],
    entries: [
      entry('Formwork', '08:00', '12:00'),
      entry('Break', '12:00', '12:30'),
      entry('Formwork', '12:30', '16:00'),
    ],
  })
}

const open = (page: Page) => page.getByTestId('timesheet-status').click()
const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true })
const sheet = (page: Page) => page.locator('ion-modal:not(.dialog, .calendar)').filter({ visible: true })
const question = (page: Page) => page.locator('ion-modal.dialog').filter({ visible: true })

async function expectEntries(page: Page, entries: string[]) {
  await expect(page.locator('.entry-card')).toHaveText(entries)
}

async function setTime(page: Page, field: 'Start Time' | 'End Time', hour: string, half: 'AM' | 'PM') {
  await sheet(page).getByText(field).click()
  for (const key of [hour, half, 'Done']) await button(page, key).click()
  await expect(page.locator('.time-picker')).toHaveCount(0)
}

/** With gloves one tap is often two. */
async function apply(page: Page) {
  await button(page, 'Apply').dblclick()
  await expect(sheet(page)).toHaveCount(0)
}

const asSaved = ['Formwork8:00 AM - 12:00 PM', 'Break12:00 PM - 12:30 PM', 'Formwork12:30 PM - 4:00 PM']

test('entries make room, close gaps and ask about the night; whoever leaves finds all as it was', async ({
  page,
  platform,
}) => {
  addWorkedDay(platform)
  await signInOnPhone(page, 'mia', 'android')
  await open(page)
  await expectEntries(page, asSaved)
  await expect(button(page, 'Save')).toBeDisabled()

  await button(page, 'Add Activity').click()
  await sheet(page).getByText('Excavation').click()
  await setTime(page, 'Start Time', '10', 'AM')
  await setTime(page, 'End Time', '11', 'AM')
  await apply(page)
  await expectEntries(page, [
    'Formwork8:00 AM - 10:00 AM',
    'Excavation10:00 AM - 11:00 AM',
    'Formwork11:00 AM - 12:00 PM',
    ...asSaved.slice(1),
  ])

  await page.getByText('12:00 PM - 12:30 PM').click()
  await button(page, 'Delete Break').click()
  await button(page, 'Delete').click()
  const joined = ['Formwork8:00 AM - 10:00 AM', 'Excavation10:00 AM - 11:00 AM', 'Formwork11:00 AM - 4:00 PM']
  await expectEntries(page, joined)

  await page.getByText('11:00 AM - 4:00 PM').click()
  await setTime(page, 'End Time', '2', 'AM')
  await button(page, 'Apply').click()
  await expect(question(page)).toContainText('Confirm Overnight Work')
  await button(page, 'Cancel').last().click()
  await expect(question(page)).toHaveCount(0)
  await button(page, 'Apply').click()
  await button(page, 'Confirm').click()
  await expectEntries(page, [...joined.slice(0, 2), 'Formwork11:00 AM - 2:00 AM'])
  await expect(page.getByTestId('overnight')).toBeVisible()

  const waysBack = [
    () => button(page, 'Back').click(),
    () => page.goBack(),
    () => page.evaluate(() => recordedPhone.play('App', 'backButton')),
  ]
  for (const goBack of waysBack) {
    await goBack()
    await expect(question(page)).toContainText('Changes you have made so far will not be saved')
    await button(page, 'Leave').click()
    await open(page)
    await expectEntries(page, asSaved)
    await expect(button(page, 'Save')).toBeDisabled()
    // The next way back is taken before the typing has rested.
    await page.getByLabel('Comments').fill('Never mind')
  }
  expect(platform.arrived('updateDailyLogTimesheet')).toEqual([])
})

test('a late answer takes back nothing that is being typed, and all of it reaches the server', async ({
  page,
  platform,
}) => {
  const { id } = addWorkedDay(platform)
  await signIn(page, 'mia')
  await open(page)
  await expect(button(page, 'Save')).toBeVisible()
  platform.fail({ operation: 'getWorkerDayByDate', delay: 3000 })
  const lateAnswer = page.waitForResponse(
    (response) => !!response.request().postData()?.includes('getWorkerDayByDate'),
  )
  await button(page, 'Back').click()
  await expect(page.getByLabel('Comments')).toHaveCount(0)
  await open(page)
  await page.getByLabel('Comments').fill('Pump broke')
  await page.getByLabel('Location').fill('Behind the shed')
  await (await lateAnswer).finished()
  await expect(page.getByLabel('Comments')).toHaveValue('Pump broke')
  await expect(button(page, 'Save')).toBeEnabled()
  await page.getByLabel('Comments').fill('Pump broke early')
  await page.reload()
  await inTheApp(page)
  await expect(page.getByLabel('Comments')).toHaveValue('Pump broke early')
  await expect(page.getByLabel('Location')).toHaveValue('Behind the shed')

  await button(page, '+ Add Asset').click()
  await sheet(page).getByText('Excavator 5 t').click()
  await apply(page)
  await button(page, '+ Add Allowances').click()
  await sheet(page).getByText('Meal allowance').click()
  await apply(page)

  await button(page, 'Upload Docket').click()
  await sheet(page).getByLabel('Number').fill('4711')
  await sheet(page).getByRole('button', { name: 'Upload Docket' }).click()
  const chooser = page.waitForEvent('filechooser')
  await page.getByText('Choose from photos').click()
  await (await chooser).setFiles('docs/my-day.png')
  await apply(page)
  await expect(page.getByText('4711')).toBeVisible()

  // Nothing rests long enough here to be written by itself.
  await page.getByLabel('Comments').fill('Pump broke at noon')
  await button(page, 'Save').click()
  await expect(page.getByTestId('timesheet-status')).toBeVisible()

  const saved = work(platform).timesheets.need(id)
  const { assets, allowances, capturedDockets } = work(platform)
  expect(saved).toMatchObject({ comments: 'Pump broke at noon', location: 'Behind the shed' })
  expect(saved.assetTimes.map(({ assetId }) => assets.need(assetId).name)).toEqual(['Excavator 5 t'])
  expect(saved.allowanceIds.map((each) => allowances.need(each).name)).toEqual(['Meal allowance'])
  expect(capturedDockets.need(saved.capturedDocketId!)).toMatchObject({ number: '4711' })
})

test('a phone that ends the app behind the camera lets the worker go on, and still undo', async ({
  page,
  platform,
}) => {
  addWorkedDay(platform)
  await signInOnPhone(page, 'mia', 'android')
  await open(page)
  await page.getByText('12:00 PM - 12:30 PM').click()
  await button(page, 'Delete Break').click()
  await button(page, 'Delete').click()
  await expectEntries(page, ['Formwork8:00 AM - 4:00 PM'])
  await page.getByLabel('Comments').fill('Pump broke')
  await page.evaluate(() => recordedPhone.play('App', 'appStateChange', { isActive: false }))
  const isKept = async () => JSON.stringify(await stored(page)).includes('Pump broke')
  await expect.poll(isKept).toBe(true)

  await page.goto('about:blank')
  await page.goto('/')
  await inTheApp(page)
  await expectEntries(page, ['Formwork8:00 AM - 4:00 PM'])
  await expect(page.getByLabel('Comments')).toHaveValue('Pump broke')
  await button(page, 'Back').click()
  await button(page, 'Leave').click()
  await open(page)
  await expectEntries(page, asSaved)
  await expect(page.getByLabel('Comments')).toHaveValue('')
})

test('who signs hours that were changed on another device meanwhile reads them first', async ({
  page,
  platform,
}) => {
  const { id, entries } = addWorkedDay(platform)
  await signIn(page, 'mia')
  await open(page)
  await expectEntries(page, asSaved)
  await button(page, 'Sign and Submit').click()
  await drawSignature(page)

  changeTimesheet(work(platform), work(platform).needUser(MIA), id, { entries: entries.slice(0, 2) })
  await button(page, 'Submit').click()
  await expect(question(page)).toContainText('Please check it as it is now')
  await button(page, 'OK').click()
  await expectEntries(page, asSaved.slice(0, 2))
  expect(work(platform).timesheets.need(id).signature).toBeNull()
})

test('a sheet stays while the connection drops', async ({ page, platform }) => {
  platform.people.tenant('ridgeline')!.flags.daily_log_offline_timesheets = false
  addWorkedDay(platform)
  await signIn(page, 'mia')
  await open(page)
  await button(page, 'Upload Docket').click()
  await sheet(page).getByLabel('Number').fill('4711')
  await page.context().setOffline(true)
  await expect(page.getByText('Some functionality may be limited')).toBeVisible()
  await page.context().setOffline(false)
  await expect(sheet(page).getByLabel('Number')).toHaveValue('4711')
})
