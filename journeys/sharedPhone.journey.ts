import type { Locator, Page } from '@playwright/test'
import type { RunningPlatform } from '../local-platform/index'
import { encodeGlobalId } from '../src/util/globalId'
import { expect, test } from './app'
import { pictureFile } from './pictureFile'
import { inTheApp, loginButton, signIn, signInAs } from './signIn'
import { allocations, MIA, setClock, work } from './workday'

const NOAH = 13
const running = (page: Page) => page.getByTestId('running-timesheet')

/** A tap on what a change of tabs is about to draw anew doesn't count. */
const tapFor = (seen: Locator, button: Locator) =>
  expect(async () => {
    if (!(await seen.isVisible())) await button.click({ timeout: 4000 })
    await expect(seen).toBeVisible({ timeout: 4000 })
  }).toPass()

async function checkIn(page: Page) {
  const activity = page.locator('ion-modal').getByText('Formwork')
  await tapFor(activity, page.getByTestId('check-in-button').first())
  await activity.click()
  await page.locator('ion-modal').getByRole('button', { name: 'Start' }).click()
  // A silent server is waited for a while.
  await expect(running(page)).toContainText('Formwork')
}

/** Whoever comes back to a tab sees there what was done in another one, before they go on. */
async function turnTo(tab: Page) {
  await tab.getByTestId('home-button').click()
  await tab.waitForTimeout(2000)
}

const openProfile = (page: Page) => tapFor(logOutButton(page), page.locator('.user-avatar').first())
const logOutButton = (page: Page) => page.getByRole('button', { name: 'Log Out' })

async function logOut(page: Page) {
  await openProfile(page)
  await logOutButton(page).click()
}

/** Whose tokens the services have seen since the last call. */
function senders(platform: RunningPlatform): number[] {
  const tokens = platform.arrived('/services/').flatMap(({ headers }) => headers.authorization ?? [])
  const ids = tokens.map((token) => JSON.parse(atob(String(token).split('.')[1]!)).user_id as unknown)
  platform.requests.arrived.length = 0
  return [...new Set(ids.filter(Boolean).map(Number))]
}

for (const [trouble, failure, hasTabs] of [
  ['is silent', { delay: 60_000 }, false],
  [
    'answers with a page of somebody in between',
    { status: 200, body: '<html>Sign in to this Wi-Fi</html>' },
    true,
  ],
] as const)
  test(`two workers on one phone while the server ${trouble}: each has their own work, and sends it once`, async ({
    page,
    context,
    platform,
  }) => {
    await setClock(page, platform, '08:00')
    await signIn(page, 'mia')
    await expect(page.getByTestId('check-in-button').first()).toBeVisible()
    platform.fail({ operation: 'saveDailyLogTimesheet', ...failure })
    const otherTab = hasTabs ? await context.newPage() : page
    if (hasTabs) {
      await otherTab.goto('/')
      await inTheApp(otherTab)
      await turnTo(page)
    }
    await checkIn(page)
    if (hasTabs) await turnTo(otherTab)
    await openProfile(otherTab)
    // Refused for a while: the work is just being sent.
    await expect(async () => {
      await logOutButton(otherTab).click()
      await expect(otherTab.getByText('1 change has not been sent yet.')).toBeVisible({ timeout: 4000 })
    }).toPass()
    await otherTab.getByRole('button', { name: 'Continue' }).click()
    await expect(loginButton(otherTab)).toBeVisible()
    await expect(loginButton(page)).toBeVisible()
    if (hasTabs) await otherTab.close()

    senders(platform)
    platform.recover()
    platform.fail({ path: '/auth/', delay: 4000, times: 2 })
    await signInAs(page, 'Noah Webb')
    await inTheApp(page)
    await expect(page.getByTestId('check-in-button').first()).toBeVisible()
    await expect(running(page)).toHaveCount(0)
    await checkIn(page)
    await expect.poll(() => allocations(platform, 0, NOAH).some(({ checkIn: at }) => at)).toBe(true)
    expect(allocations(platform).some(({ checkIn: at }) => at)).toBe(false)
    await logOut(page)
    await expect(loginButton(page)).toBeVisible()
    expect(senders(platform)).toEqual([NOAH])

    await signInAs(page, 'Mia Torres')
    await inTheApp(page)
    await expect(running(page)).toContainText('Formwork')
    const { timesheets } = work(platform)
    const isTodays = ({ date, userId }: { date: string; userId: number }) =>
      date === work(platform).today() && [MIA, NOAH].includes(userId)
    const written = () => timesheets.where(isTodays).map(({ userId, createdBy }) => [userId, createdBy])
    await expect.poll(written).toEqual([
      [NOAH, NOAH],
      [MIA, MIA],
    ])
    expect(senders(platform)).toEqual([MIA])
  })

test('a form whose photo is still on its way waits for its worker, whoever signs in meanwhile', async ({
  page,
  platform,
}) => {
  const { formResults } = work(platform)
  const before = formResults.all().length
  const place = page.getByRole('textbox', { name: 'Location' })
  await signIn(page, 'mia', { path: `/#/form/605/allocation/${allocations(platform)[0]!.id}` })
  await place.fill('North gate')
  platform.fail({ path: '/storage/', method: 'PUT', delay: 8000 })
  const choosing = page.waitForEvent('filechooser')
  await page.getByRole('button', { name: 'Choose from photos' }).click()
  await (await choosing).setFiles(pictureFile('gate.png'))
  await expect(page.getByText('file-upload-')).toBeVisible()
  await page.getByTestId('screen-goBack').click()
  await logOut(page)
  await expect(loginButton(page)).toBeVisible()

  await signInAs(page, 'Noah Webb')
  await inTheApp(page)
  // The photo has arrived by now.
  await expect.poll(() => platform.arrived('/storage/').length).toBeGreaterThan(0)
  await page.waitForTimeout(9000)
  platform.recover()
  await page.reload()
  await inTheApp(page)
  await logOut(page)
  await expect(loginButton(page)).toBeVisible()
  const made = () => formResults.all().slice(before)
  expect(made().filter(({ createdBy }) => createdBy !== MIA)).toEqual([])

  await signInAs(page, 'Mia Torres')
  await inTheApp(page)
  await expect
    .poll(made)
    .toMatchObject([{ createdBy: MIA, modifiedBy: MIA, answers: [{ value: 'North gate' }, {}] }])
  const { filepaths } = made()[0]!.answers[1]!
  expect((filepaths as string[]).map((path) => platform.storage.has(path))).toEqual([true])
})

test('a shift that one worker has asked for is not asked for again, or told of, in the name of the next', async ({
  page,
  platform,
}) => {
  const { orders, shiftRequests } = work(platform)
  const { id } = orders.find(({ name }) => name.startsWith('Hardstand'))!
  const orderId = encodeURIComponent(encodeGlobalId('Order', id)!)
  await signIn(page, 'noah', { path: `/#/orders/${orderId}/worker-shift-requests` })
  platform.fail({ operation: 'workerRequestShift', delay: 5000 })
  await page.getByText('Request +').first().click()
  await page.getByRole('button', { name: 'Back' }).click()
  await logOut(page)
  await signInAs(page, 'Mia Torres')
  await inTheApp(page)
  await expect.poll(() => shiftRequests.all().length).toBe(1)
  await page.waitForTimeout(1000)
  await expect(page.getByText(/Unable to request|successfully requested/)).toBeHidden()
  expect(shiftRequests.all().map(({ userId }) => userId)).toEqual([NOAH])
  expect(platform.arrived('workerRequestShift')).toHaveLength(1)
})
