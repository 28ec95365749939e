import type { Page } from '@playwright/test'
import { expect, test } from './app'
import { stored } from './deviceStorage'
import { pictureFile } from './pictureFile'
import { inTheApp, loginButton, signIn, signInAs } from './signIn'
import { allocations, MIA, setClock, signInToWork, work } from './workday'

const running = (page: Page) => page.getByTestId('running-timesheet')
const day = (page: Page) => page.getByTestId('day-list')

test('a day goes on from tab to tab, also without a connection, and arrives once', async ({
  page,
  context,
  platform,
}) => {
  await setClock(page, platform, '08:00')
  await signIn(page, 'mia')
  const other = await context.newPage()
  await other.goto('/')
  await inTheApp(other)
  await context.setOffline(true)

  await page.getByTestId('check-in-button').first().click()
  await page.locator('ion-modal').getByText('Formwork').click()
  await page.locator('ion-modal').getByRole('button', { name: 'Start' }).click()
  await expect(running(page)).toContainText('Formwork')
  await expect(page.getByText('successfully checked into')).toBeHidden()
  await context.clock.fastForward('02:00:00')

  await other.getByTestId('home-button').click()
  await expect(running(other)).toContainText('Formwork')
  await other.getByTestId('breakButton').click()
  await expect(running(other)).toContainText('End Break')
  await context.clock.fastForward('00:30:00')

  // This tab still shows the work: the tap would begin a second break.
  await page.getByTestId('breakButton').click()
  await expect(running(page)).toContainText('End Break')
  await page.getByTestId('breakButton').click()
  await expect(running(page)).toContainText('Formwork')
  await context.clock.fastForward('01:00:00')
  await context.setOffline(false)
  await other.getByTestId('home-button').click()
  await expect(running(other)).toContainText('Formwork')
  await other.getByTestId('checkOutButton').click()
  await expect(other).toHaveURL(/#\/timesheet\//)

  const { timesheets, activities } = work(platform)
  const arrived = () =>
    timesheets
      .where(({ userId, date }) => userId === MIA && date === work(platform).today())
      .map(({ entries }) =>
        entries.map(({ activityId, startAt, endAt }) => [
          activities.need(activityId).name,
          Math.round((Date.parse(endAt!) - Date.parse(startAt!)) / 60_000),
        ]),
      )
  await expect.poll(arrived).toEqual([
    [
      ['Formwork', 120],
      ['Break', 30],
      ['Formwork', 60],
    ],
  ])
  await page.getByTestId('home-button').click()
  await expect(running(page)).toHaveCount(0)
  await expect(day(page).getByTestId('timesheet-status')).toHaveCount(1)
  expect(arrived()).toHaveLength(1)
})

test('what is chosen first after another tab counts, if it is still what the worker sees', async ({
  page,
  context,
  platform,
}) => {
  await setClock(page, platform, '08:00')
  const checkIn = await signInToWork(page)
  await checkIn.click()
  const picker = page.locator('ion-modal')
  await expect(picker.getByText('Formwork')).toBeVisible()

  const other = await context.newPage()
  await other.goto('/')
  await inTheApp(other)
  await other.getByRole('button', { name: 'Confirm' }).first().click()
  await expect.poll(() => platform.arrived('confirmDailyLogTrackingAllocation')).toHaveLength(1)

  await picker.getByText('Formwork').click()
  await picker.getByRole('button', { name: 'Start' }).click()
  await expect(running(page)).toContainText('Formwork')
})

test('whoever goes offline in one tab, or comes back, has done so in the others', async ({
  page,
  context,
}) => {
  const offer = (tab: Page, name: string) => tab.getByText(name, { exact: true })
  await signIn(page, 'mia', { path: '/#/menu' })
  await expect(offer(page, 'Go Offline')).toBeVisible()
  const other = await context.newPage()
  await other.goto('/#/menu')
  await offer(other, 'Go Offline').click()
  await expect(offer(other, 'Go Online')).toBeVisible()

  await page.getByTestId('menu-button').click()
  await offer(page, 'Go Online').click()
  await expect(offer(page, 'Go Offline')).toBeVisible()
  await other.getByTestId('menu-button').click()
  await expect(offer(other, 'Go Offline')).toBeVisible()
})

test('whoever signs in or out in one tab has done so in the others', async ({ page, context }) => {
  const isIn = (tab: Page, name: string) =>
    expect(tab.locator('.user-avatar').first().getByAltText(name)).toBeVisible()
  await page.goto('/')
  const other = await context.newPage()
  await other.goto('/#/menu')
  await expect(loginButton(other)).toBeVisible()
  await signInAs(page, 'Mia Torres')
  await isIn(page, 'Mia Torres')
  await expect(other.getByText('Go Offline', { exact: true })).toBeVisible()

  await page.locator('.user-avatar').first().click()
  await page.getByRole('button', { name: 'Log Out' }).click()
  await expect(loginButton(page)).toBeVisible()
  await signInAs(other, 'Noah Webb')
  for (const tab of [other, page]) await isIn(tab, 'Noah Webb')
})

const place = (tab: Page) => tab.getByRole('textbox', { name: 'Location' })
const banner = (tab: Page) => tab.locator('.form-banner')

test('a form that was gone on with in another tab is shown as it was left there', async ({
  page,
  context,
  platform,
}) => {
  await signIn(page, 'mia', { path: `/#/form/605/allocation/${allocations(platform)[0]!.id}` })
  await place(page).fill('North gate')
  await expect(banner(page)).toHaveText('Changes saved')
  const other = await context.newPage()
  await other.goto(page.url())
  await expect(place(other)).toHaveValue('North gate')
  await place(other).fill('South gate')
  await expect(banner(other)).toHaveText('Changes saved')
  await banner(page).click()
  await expect(place(page)).toHaveValue('South gate')
})

test('a form that is filled in by turns in two tabs is there once, with the photo that was still on its way', async ({
  page,
  context,
  platform,
}) => {
  const photo = (tab: Page) => tab.getByText('file-upload-')
  const { formResults } = work(platform)
  const before = formResults.all().length
  await signIn(page, 'mia', { path: `/#/form/605/allocation/${allocations(platform)[0]!.id}` })
  await place(page).fill('North gate')
  await expect(page).toHaveURL(/saved/)
  const other = await context.newPage()
  await other.goto(page.url())
  await place(other).fill('South gate')
  await expect(banner(other)).toHaveText('Changes saved')
  await banner(page).click()
  await expect(place(page)).toHaveValue('South gate')

  platform.fail({ path: '/storage/', method: 'PUT', delay: 4000, times: 1 })
  const choosing = page.waitForEvent('filechooser')
  await page.getByRole('button', { name: 'Choose from photos' }).click()
  await (await choosing).setFiles(pictureFile('gate.png'))
  await expect(photo(page)).toBeVisible()
  await banner(other).click()
  await expect(photo(other)).toBeVisible()
  await other.getByRole('button', { name: 'Submit' }).click()
  await expect(other.getByText('Site photos successfully submitted.')).toBeVisible()
  const uploads = () => platform.arrived('/storage/').filter(({ method }) => method === 'PUT')
  await expect.poll(() => uploads().map(({ status }) => status)).toEqual([200, 200])
  await banner(page).click()
  await expect(page.getByText('This form has now been submitted.')).toBeVisible()
  expect(formResults.all().slice(before)).toMatchObject([
    { inProgress: false, answers: [{ value: 'South gate' }, { filepaths: [expect.any(String)] }] },
  ])
})

test('what is being written in one tab outlasts what another one gives up or sends, also a reload', async ({
  page,
  context,
  platform,
}) => {
  const talk = work(platform).formResults.find(({ formId }) => formId === 602)!
  work(platform).formResults.change(talk.id, { createdBy: MIA, inProgress: false })
  const topic = (tab: Page) => tab.getByRole('textbox', { name: 'Topic' })
  const reason = (tab: Page) => tab.getByRole('textbox', { name: 'Description' })
  const other = await context.newPage()
  const isKept = (key: string, text: string) =>
    expect.poll(async () => JSON.stringify((await stored(page))[key])).toContain(text)

  await signIn(page, 'mia', { path: `/#/formresult/${talk.id}` })
  await other.goto(`/#/formresult/${talk.id}`)
  await expect(other.getByRole('button', { name: 'Edit Result' })).toBeVisible()
  for (const [tab, text] of [
    [page, 'Ladders'],
    [other, 'Ropes'],
  ] as const) {
    await tab.getByRole('button', { name: 'Edit Result' }).click()
    await topic(tab).fill(text)
    await isKept('form_corrections', text)
  }
  await other.getByTestId('screen-goBack').click()
  await other.getByText('Leave', { exact: true }).click()
  await page.locator('.screen-title').click()
  await isKept('form_corrections', 'Ladders')
  await page.reload()
  await expect(topic(page)).toHaveValue('Ladders')

  for (const tab of [page, other]) {
    await tab.goto('/?leave#/profile/leaveRequests/list/upcoming')
    await tab.getByRole('button', { name: 'New Leave' }).click()
    await tab.getByText('Compassionate leave').click()
  }
  await reason(page).fill('A wedding')
  await isKept('profile_drafts', 'wedding')
  await reason(other).fill('Nothing')
  await isKept('profile_drafts', 'Nothing')
  await other.getByRole('button', { name: 'Cancel' }).click()
  await other.getByRole('button', { name: 'Confirm' }).click()
  await expect(reason(other)).toBeHidden()
  await reason(page).click()
  await isKept('profile_drafts', 'wedding')
  await page.reload()
  await expect(reason(page)).toHaveValue('A wedding')

  // Nobody sends what is shown in both a second time.
  await other.reload()
  await expect(reason(other)).toHaveValue('A wedding')
  await page.getByRole('button', { name: 'Cancel' }).click()
  await page.getByRole('button', { name: 'Confirm' }).click()
  await expect(reason(page)).toBeHidden()
  await reason(other).click()
  await expect(reason(other)).toBeHidden()
})

for (const crew of ['a day', 'a shift'])
  test(`timesheets that one tab sends for the crew of ${crew} wait in no other`, async ({
    page,
    context,
    platform,
  }) => {
    const harbour = platform.world.of('harbour')
    const { shifts, timesheets } = harbour
    const SAM = 21
    const { id } = harbour.allocations.find(
      ({ userId, shiftId }) => userId === SAM && shifts.need(shiftId).startAt.startsWith(harbour.today()),
    )!
    const path = crew === 'a day' ? '/#/myitems/crewAllocations' : `/#/allocation/${id}/timesheetcrew`
    const tap = (tab: Page, name: string) => tab.getByRole('button', { name, exact: true }).click()
    const submit = (tab: Page, count: string) =>
      tab.getByRole('button', { name: `Submit${count}`, exact: true })
    await signIn(page, 'sam', { tenantId: 'harbour', path })
    await expect(page.getByRole('checkbox').nth(2)).toBeEnabled()
    const other = await context.newPage()
    await other.goto(path)
    await expect(other.getByRole('checkbox').nth(2)).toBeEnabled()

    for (const at of [1, 2]) await page.getByRole('checkbox').nth(at).click()
    await tap(page, 'Add Timesheet')
    await page.getByLabel('Comments').fill('The deck is poured')
    await tap(page, 'Add')
    await tap(page, 'OK')
    await expect(submit(page, ' (2)')).toBeEnabled()

    await other.locator('.screen-title').click()
    await submit(other, ' (2)').click()
    await tap(other, 'OK')
    const sent = () => timesheets.where(({ comments }) => comments === 'The deck is poured')
    await expect.poll(sent).toHaveLength(2)

    await submit(page, ' (2)').click()
    await expect(submit(page, '')).toBeDisabled()
    await expect(page.getByTestId('store-dialog')).toHaveCount(0)
    expect(sent()).toHaveLength(2)
  })
