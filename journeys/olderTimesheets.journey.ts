import type { Page } from '@playwright/test'
import type { RunningPlatform } from '../local-platform/index'
import { builtAppFolder, expect, test } from './app'
import { stored } from './deviceStorage'
import { drawSignature } from './drawSignature'
import { filesFromTheDevice } from './ownFiles'
import { signIn } from './signIn'

const OLIVE = 22
const BEN = 23

const work = (platform: RunningPlatform) => platform.world.of('harbour')
const tap = (page: Page, name: string | RegExp) => page.getByRole('button', { name, exact: true }).click()
const dialog = (page: Page) => page.getByTestId('store-dialog')
const confirm = (page: Page, name = 'OK') => dialog(page).getByText(name, { exact: true }).click()
const field = (page: Page, name: string) => page.getByRole('textbox', { name, exact: true })
const section = (page: Page, title: string) => page.getByRole('region', { name: `accordion-${title}` })

/** This page is there, and the one that was left has slid out. */
const arrive = (page: Page, title: string | RegExp) =>
  expect(page.locator('.screen-title')).toHaveText([title])

/** Picks from the list that a field opens. */
async function pick(page: Page, label: string, choice: string) {
  await page.getByRole('button', { name: label }).first().click()
  await page.getByRole('dialog').getByText(choice, { exact: true }).click()
  await expect(page.getByRole('dialog')).toHaveCount(0)
}

/** The timesheets that were made from now on. */
function newTimesheets(platform: RunningPlatform) {
  const before = work(platform).timesheets.all().length
  return () => work(platform).timesheets.all().slice(before)
}

async function sign(page: Page, name: string) {
  await field(page, 'Signed by').fill(name)
  await drawSignature(page)
}

test('a worker writes a timesheet with a docket, finds it in the list, corrects and signs it', async ({
  page,
  platform,
}) => {
  const { digitalDockets, orders, clients } = work(platform)
  const client = clients.find(({ name }) => name === 'Kestrel Water')!
  const order = orders.find(({ clientId }) => clientId === client.id)!
  const docket = digitalDockets.all()[0]!
  digitalDockets.change(docket.id, { orderId: order.id })
  const made = newTimesheets(platform)

  await signIn(page, 'olive')
  await page.getByText('Timesheets', { exact: true }).click()
  await tap(page, 'Add Timesheet')
  await page.getByRole('button', { name: /^Teal Creek Bridge/ }).click()
  await page.getByRole('button', { name: /^Concreter/ }).click()
  await arrive(page, 'Add Timesheet')
  await page.getByLabel('End time').fill('12:00')
  await tap(page, '+ Add Activity')
  await expect(page.getByLabel('Start time').nth(1)).toHaveValue('12:00')
  await page.getByRole('spinbutton', { name: 'Break time' }).fill('45')
  await expect(page.getByText('Total time: 4:15')).toBeVisible()
  await section(page, 'Dockets').getByRole('button').first().click()
  await tap(page, 'Add digital docket')
  await page.getByText(`#${docket.id}`).click()
  await arrive(page, 'Add Timesheet')
  await expect(page.getByText('Total time: 4:15')).toBeVisible()
  await expect(page.getByText('Plant hire docket')).toBeVisible()
  await tap(page, 'Add')
  await confirm(page)
  await arrive(page, 'Timesheets')
  expect(made()).toMatchObject([{ userId: OLIVE, clientId: client.id, digitalDocketId: docket.id }])

  await page.getByText('Break: 45 mins').click()
  await arrive(page, /^Timesheet #/)
  await tap(page, 'Edit')
  await arrive(page, 'Edit Timesheet')
  await expect(page.getByLabel('Start time').nth(1)).toHaveValue('12:00')
  await field(page, 'Comments').fill('Rain from noon')
  await tap(page, 'Save')
  await confirm(page)
  await arrive(page, /^Timesheet #/)
  await expect(page.getByText('Rain from noon')).toBeVisible()
  await tap(page, 'Sign')
  await arrive(page, 'Sign timesheets')
  await sign(page, 'Olive Hart')
  await tap(page, 'Sign')
  await confirm(page)
  await arrive(page, /^Timesheet #/)
  await expect(page.getByText('Signed by: Olive Hart')).toBeVisible()
  await expect(page.getByRole('button', { name: 'Edit', exact: true })).toHaveCount(0)
  expect(made()).toMatchObject([
    { comments: 'Rain from noon', signatureName: 'Olive Hart', digitalDocketId: docket.id },
  ])
})

test('a supervisor writes a timesheet for two of the crew beside their other work, signs and approves both', async ({
  page,
  platform,
}) => {
  platform.setSetting('harbour', 'mobile_overlapping_timesheet_validation', '1')
  const { timesheets, digitalDockets } = work(platform)
  const { id } = timesheets.find(({ userId, isApproved }) => userId === OLIVE && !isApproved)!
  const [docket] = digitalDockets.all()
  const known = timesheets.change(id, {
    digitalDocketId: docket!.id,
    comments: 'Late',
    signature: null,
  })
  digitalDockets.change(docket!.id, { orderId: known.orderId })
  const today = work(platform).now()
  const at = (hour: number) =>
    `${today.toISODate()}T${String(hour).padStart(2, '0')}:00:00${today.toFormat('ZZ')}`
  const { id: __, ...other } = known
  timesheets.add({
    ...other,
    date: today.toISODate()!,
    entries: [{ ...known.entries[0]!, startAt: at(8), endAt: at(10) }],
  })
  const made = newTimesheets(platform)

  await signIn(page, 'sam', { tenantId: 'harbour', path: '/#/timesheets/supervisor' })
  await tap(page, 'Add Timesheet')
  await arrive(page, 'Select workers')
  await page.getByPlaceholder('Search').fill('ben')
  await page.getByText('Ben Kaya').click()
  await expect(page.getByText('Olive Hart')).toHaveCount(0)
  await page.getByPlaceholder('Search').fill('')
  await page.getByText('Olive Hart').click()
  await tap(page, 'Next')
  await arrive(page, 'Add Timesheet')
  await pick(page, 'Client', 'Kestrel Water')
  await pick(page, 'Project', 'Teal Creek Bridge Replacement')
  await pick(page, 'Task', 'Concreter')
  await expect(page.getByText('Overlapping times with submitted timesheets')).toBeVisible()
  await expect(page.getByRole('button', { name: 'Add', exact: true })).toHaveAttribute(
    'aria-disabled',
    'true',
  )
  await page.getByLabel('End time').fill('12:00')
  await page.getByLabel('Start time').fill('10:00')
  await expect(page.getByText('Overlapping times')).toBeHidden()
  await tap(page, 'Add')
  await confirm(page)
  expect(made().map(({ userId }) => userId)).toEqual([BEN, OLIVE])
  await arrive(page, 'Timesheets')

  for (const one of made()) await page.getByRole('checkbox', { name: `Timesheet #${one.id}` }).check()
  await tap(page, 'Sign')
  await arrive(page, 'Sign timesheets')
  await sign(page, 'Sam Okafor')
  await tap(page, 'Sign')
  await confirm(page)
  await expect(page.getByText('Some timesheets are already signed')).toBeVisible()
  await tap(page, 'Approve')
  await confirm(page)
  await expect.poll(() => made().map(({ isApproved }) => isApproved)).toEqual([true, true])
  expect(made()).toMatchObject([{ signatureName: 'Sam Okafor' }, { signatureName: 'Sam Okafor' }])

  const isKnown = page.getByRole('checkbox', { name: `Timesheet #${id}` })
  await page.getByTestId('global-list-card').filter({ has: isKnown }).getByText('Concreter').click()
  await arrive(page, /^Timesheet #/)
  await tap(page, 'View')
  await arrive(page, 'Plant hire docket')
  await expect(page.getByAltText('signature')).toBeVisible()
  await page.getByTestId('screen-goBack').click()
  await arrive(page, /^Timesheet #/)
  await tap(page, 'Edit')
  await arrive(page, 'Edit Timesheet')
  await expect(field(page, 'Comments')).toHaveValue('Late')
  await expect(page.getByLabel('Start time').first()).toHaveValue('07:00')
})
