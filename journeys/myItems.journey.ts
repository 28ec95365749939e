import type { Page } from '@playwright/test'
import { builtAppFolder, expect, test } from './app'
import { stored } from './deviceStorage'
import { filesFromTheDevice } from './ownFiles'
import { signIn } from './signIn'

const older = { tenantId: 'harbour' }
const cards = (page: Page) => page.getByTestId('global-list-card')
const button = (page: Page, name: string | RegExp) => page.getByRole('button', { name, exact: true })
const spinner = (page: Page) => page.locator('.pdf-viewer ion-spinner')

test('a document is found, read to its last page and sent to two people', async ({ page, platform }) => {
  await signIn(page, 'sam', { ...older, path: '/#/myitems' })
  await page.getByText('My Documents').click()
  await page.getByPlaceholder('Search').fill('traffic management plan, teal')
  await expect(cards(page)).toHaveCount(1)
  await cards(page).getByRole('button', { name: 'View' }).click()
  await expect(button(page, 'next')).toBeEnabled()
  await expect(spinner(page)).toBeHidden()
  await button(page, 'next').click()
  await expect(button(page, 'next')).toBeDisabled()
  await button(page, 'goBack').click()

  await expect(cards(page)).toHaveCount(1)
  await cards(page).getByRole('button', { name: 'Send' }).click()
  await page.getByLabel('Send to').fill('ann@example.com, jo@example.com')
  await page.getByLabel('Email subject').fill('The plan')
  await page.locator('.email-form').getByRole('button', { name: 'Send' }).click()
  await button(page, 'OK').click()
  await expect(page.getByText('Email sent').last()).toBeVisible()
  await button(page, 'OK').click()
  await expect(page).toHaveURL(/#\/myitems\/documents\/traffic/)
  expect(platform.outbox).toMatchObject([{ to: ['ann@example.com', 'jo@example.com'], subject: 'The plan' }])
})

test('who may create orders finds one by its status, changes that, and makes a new one', async ({
  page,
  platform,
}) => {
  await signIn(page, 'sam', { ...older, path: '/#/myitems/orders/list/' })
  await expect(cards(page).first()).toContainText('# 4108')
  await button(page, 'Filter').click()
  await page.getByLabel('Status').selectOption('Pending')
  await expect(cards(page)).toHaveCount(1)
  await cards(page).click()
  await button(page, 'Pending').click()
  await page.getByRole('button', { name: 'Confirmed' }).click()
  await expect(page.getByText('status has been updated from Pending to Confirmed')).toBeVisible()
  const id = Number(/orders\/(\d+)/.exec(page.url())![1])
  expect(platform.world.of('harbour').orders.need(id).status).toBe('CONFIRMED')

  await page.getByTestId('screen-goBack').click()
  await expect(page.getByText('No items found')).toBeVisible()
  await button(page, 'Create Order').click()
  await button(page, 'Create').click()
  await expect(page.getByText('Required').first()).toBeVisible()
  const choose = async (field: string, choice: string) => {
    await page.getByLabel(field).click()
    await page.getByRole('option', { name: choice }).click()
  }
  await choose('Client', 'Kestrel Water')
  await choose('Project', 'Teal Creek Bridge Replacement')
  await expect(page.getByLabel('Location 1')).toHaveValue('214 Teal Creek Road, Everton Hills QLD 4053')
  await page.getByLabel('Job description').fill('Handrails')
  await choose('Tags', 'Night work')
  await page.keyboard.press('Escape')
  await button(page, 'Create').click()
  await expect(page.getByText('Order has been created successfully!')).toBeVisible()
  await button(page, 'OK').click()

  await page.getByLabel('Status').selectOption('')
  await expect(cards(page).first()).toContainText('Kestrel Water / Teal Creek Bridge Replacement')
  await cards(page).first().click()
  await expect(page.getByText('Handrails')).toBeVisible()
})

test('who may not create orders can only look', async ({ page }) => {
  await signIn(page, 'olive', { path: '/#/myitems/orders/4101/details' })
  await expect(page.getByRole('button', { name: 'in progress' })).toBeDisabled()
  await page.getByTestId('screen-goBack').click()
  await expect(button(page, 'Create Order')).toHaveCount(0)
})

test('a search stands as it was when one comes back from a worker, and shows what one may see', async ({
  page,
  platform,
}) => {
  platform.people.user('ridgeline', 11)!.modules = ['appcontacts']
  await signIn(page, 'mia')
  await page.getByTestId('search-icon-button').click()
  await page.getByPlaceholder('Search Quorvane').fill('te')
  const sections = page.locator('.search-section h2')
  await expect(sections).toHaveText(['My Documents', 'My Workers', 'My Assets', 'My Contacts'])
  expect(platform.arrived('getOrderList')).toHaveLength(0)
  await page.getByText('Tessa').click()
  await expect(page.getByText('Worker: Tessa Vance')).toBeVisible()
  await page.getByTestId('screen-goBack').click()
  await expect(page.getByPlaceholder('Search Quorvane')).toHaveValue('te')
  await expect(sections).toHaveCount(4)

  await signIn(page, 'sam', older)
  const search = page.getByTestId('search-icon-button')
  await search.click()
  await expect(page.getByText('Try searching for')).toBeVisible()
  await page.getByPlaceholder('Search Quorvane').fill('4101')
  await expect(sections).toHaveText(['My Orders'])
  await page.getByText('Order #4101').click()
  await expect(page.getByText('Bridge deck, span 2', { exact: true })).toBeVisible()
  await page.getByTestId('screen-goBack').click()
  await expect(page.getByPlaceholder('Search Quorvane')).toHaveValue('4101')
  await page.goBack()
  await expect(page.getByPlaceholder('Search Quorvane')).toBeHidden()
  await expect(search).toBeVisible()
})

for (const timezoneId of ['Australia/Sydney', 'America/Denver'])
  test.describe(`in ${timezoneId}`, () => {
    test.use({ timezoneId })
    test('one timesheet serves two workers of the crew, and both have theirs at the office', async ({
      page,
      platform,
    }) => {
      await signIn(page, 'sam', { ...older, path: '/#/myitems' })
      await page.getByText('Crew Allocations', { exact: true }).click()
      const crew = cards(page).filter({ has: page.getByRole('checkbox') })
      const choose = (at: number) => crew.nth(at).getByRole('checkbox').check()
      await choose(0)
      await choose(1)
      await button(page, 'Add Timesheet').click()
      await page.getByLabel('Comments').fill('The deck is poured')
      await button(page, 'Add').click()
      await button(page, 'OK').click()

      // What was written outlasts a refusal.
      platform.fail({ path: '/timesheets', method: 'POST', status: 500, times: 2 })
      const submit = async () => {
        await button(page, 'Submit (2)').click()
        await button(page, 'OK').click()
      }
      await submit()
      await expect(page.getByText('Something went wrong').first()).toBeVisible()
      await button(page, 'OK').click()
      await submit()
      await expect(page).toHaveURL(/#\/myitems$/)
      const { timesheets } = platform.world.of('harbour')
      expect(timesheets.where(({ comments }) => comments === 'The deck is poured')).toHaveLength(2)
    })
  })

test('whose timesheet somebody else has sent meanwhile is said, and the others go without it', async ({
  page,
  context,
  platform,
}) => {
  const prepare = async (supervisor: Page, count: number) => {
    await supervisor.getByText('Crew Allocations', { exact: true }).click()
    for (let at = 0; at < count; at++)
      await supervisor
        .getByRole('checkbox')
        .nth(at + 1)
        .check()
    await button(supervisor, 'Add Timesheet').click()
    await supervisor.getByLabel('Comments').fill('The deck is poured')
    await button(supervisor, 'Add').click()
    await button(supervisor, 'OK').click()
  }
  const submit = async (supervisor: Page, label: string) => {
    await button(supervisor, label).click()
    await button(supervisor, 'OK').click()
  }
  await signIn(page, 'sam', { ...older, path: '/#/myitems' })
  await prepare(page, 2)
  const faster = await context
    .browser()!
    .newPage({ baseURL: platform.origin, timezoneId: 'Australia/Brisbane' })
  await signIn(faster, 'sam', { ...older, path: '/#/myitems' })
  await prepare(faster, 1)
  await submit(faster, 'Submit (1)')
  await expect(faster).toHaveURL(/#\/myitems$/)
  await faster.close()

  await submit(page, 'Submit (2)')
  await expect(page.getByText('Somebody else has submitted the timesheet of')).toBeVisible()
  await button(page, 'OK').click()
  await cards(page).filter({ hasText: '(submitted)' }).getByRole('button', { name: 'Delete' }).click()
  await button(page, 'OK').click()
  await expect(button(page, 'Submit')).toBeDisabled()
  const { timesheets } = platform.world.of('harbour')
  const sent = timesheets.where(({ comments }) => comments === 'The deck is poured')
  expect(new Set(sent.map(({ allocationId }) => allocationId)).size).toBe(2)
  expect(sent).toHaveLength(2)
})

test('what is written for the crew outlasts a reload, and who is still at work keeps nobody’s back', async ({
  page,
  platform,
}) => {
  const work = platform.world.of('harbour')
  const { allocations, shifts, timesheets } = work
  await signIn(page, 'sam', { ...older, path: '/#/myitems' })
  await page.getByText('Crew Allocations', { exact: true }).click()
  for (const at of [1, 2]) await page.getByRole('checkbox').nth(at).check()
  await button(page, 'Add Timesheet').click()
  await page.getByLabel('Comments').fill('The deck is poured')
  await button(page, 'Add').click()
  await button(page, 'OK').click()
  await expect(button(page, 'Submit (2)')).toBeVisible()
  await page.reload()
  await expect(button(page, 'Submit (2)')).toBeVisible()
  // The phone has ended the app, which begins at its first page.
  await page.goto('/flags')
  await page.goto('/#/myitems')
  await page.getByText('Crew Allocations', { exact: true }).click()
  await expect(button(page, 'Submit (2)')).toBeVisible()

  const { id } = allocations.find(
    ({ userId, shiftId }) =>
      !!userId &&
      work.nameOf(userId) === 'Dana Kovac' &&
      shifts.need(shiftId).startAt.startsWith(work.today()),
  )!
  const checkIn = { at: work.stamp(), timeZone: 'Australia/Brisbane', coordinates: null }
  allocations.change(id, { checkIn })
  await button(page, 'Submit (2)').click()
  await button(page, 'OK').click()
  await expect(page.getByText('Still checked in: Dana Kovac')).toBeVisible()
  await button(page, 'OK').click()
  await expect(button(page, 'Submit (1)')).toBeVisible()
  expect(timesheets.where(({ comments }) => comments === 'The deck is poured')).toHaveLength(1)
})

test('what was written for the crew without a connection goes into what somebody else has written meanwhile', async ({
  page,
  context,
  platform,
}) => {
  const work = platform.world.of('harbour')
  const write = async (supervisor: Page, workers: string[], comments: string) => {
    for (const name of workers) await supervisor.getByRole('checkbox', { name }).check()
    await button(supervisor, 'Add Timesheet').click()
    await supervisor.getByLabel('Comments').fill(comments)
    await button(supervisor, 'Add').click()
    await button(supervisor, 'OK').click()
    await button(supervisor, `Submit (${workers.length})`).click()
    await button(supervisor, 'OK').click()
    await expect(supervisor).toHaveURL(/#\/myitems$/)
  }
  await filesFromTheDevice(context, builtAppFolder)
  await signIn(page, 'sam', { ...older, path: '/#/myitems' })
  await expect.poll(async () => Object.keys(await stored(page))).toContain('offline.data.new.allocations')
  await page.getByText('Crew Allocations', { exact: true }).click()
  await expect(page.getByRole('checkbox', { name: 'Dana Kovac' })).toBeVisible()
  await context.setOffline(true)
  await write(page, ['Dana Kovac', 'Callum Reid'], 'Poured by noon')

  const faster = await context.browser()!.newPage({ baseURL: platform.origin })
  await signIn(faster, 'sam', { ...older, path: '/#/myitems' })
  await faster.getByText('Crew Allocations', { exact: true }).click()
  await write(faster, ['Dana Kovac'], 'Poured')
  await faster.close()

  await context.setOffline(false)
  await page.getByText('1 item failed to sync').click()
  await expect(page.getByText('existing overlapping timesheets: Dana Kovac')).toBeVisible()
  await button(page, 'Review').click()
  await expect(page.getByText('Dana Kovac', { exact: true })).toBeVisible()
  await button(page, 'Save').click()
  await expect(page.getByText('Comments: Poured')).toBeVisible()
  await button(page, 'Mine').click()
  await button(page, 'OK').click()
  await expect(page.getByText('failed to sync')).toBeHidden()
  const written = work.timesheets.where(({ comments }) => comments.startsWith('Poured'))
  expect(written.map(({ userId, comments }) => [work.nameOf(userId), comments]).sort()).toEqual([
    ['Callum Reid', 'Poured by noon'],
    ['Dana Kovac', 'Poured by noon'],
  ])
})

test('without a camera the scanner says so, and an asset is found by hand', async ({ page, platform }) => {
  platform.setFlag('myItemsEnableMyAssetsQrScanner', true, 'harbour')
  await signIn(page, 'olive', { path: '/#/myitems/assets/' })
  await button(page, 'Asset scanner').click()
  await expect(page.getByText('The camera can’t be used right now.')).toBeVisible()
  await button(page, 'Go back').click()
  await page.getByPlaceholder('Search').fill('pump')
  await expect(cards(page)).toHaveCount(1)
  await cards(page).click()
  await page.getByRole('tab', { name: 'Documents' }).click()
  await expect(page.getByText('Concrete pump truck manual')).toBeVisible()
  await page.getByRole('tab', { name: 'Allocations' }).click()
  await expect(page.getByText('bridge deck, span 2').first()).toBeVisible()
  await page.getByTestId('screen-goBack').click()
  await expect(page.getByPlaceholder('Search')).toHaveValue('pump')
})
