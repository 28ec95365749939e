import type { Page } from '@playwright/test'
import type { RunningPlatform } from '../local-platform/index'
import { expect, test } from './app'
import { drawSignature } from './drawSignature'
import { signIn } from './signIn'
import { allocations, MIA, setClock, work } from './workday'

const PRESTART = 601
const PLANT = 603

const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true })

/** Mia has worked her first shift, which asks for two forms, and looks at its timesheet. */
async function openTimesheet(page: Page, platform: RunningPlatform) {
  const { forms, orderRoles, shifts } = work(platform)
  forms.change(PLANT, { requiredForTimesheets: true })
  const { orderRoleId } = shifts.need(allocations(platform)[0]!.shiftId)
  orderRoles.change(orderRoleId, { formIds: [PRESTART, PLANT] })
  await setClock(page, platform, '08:00')
  await signIn(page, 'mia')
  await page.getByTestId('check-in-button').first().click()
  await page.locator('ion-modal').getByText('Formwork').click()
  await page.locator('ion-modal').getByRole('button', { name: 'Start' }).click()
  await page.clock.fastForward('07:00:00')
  await page.getByTestId('checkOutButton').click()
  await expect(page).toHaveURL(/#\/timesheet\//)
  await expect(page.getByText('successfully checked out of')).toBeHidden()
}

async function fillInPrestart(page: Page) {
  await page.getByRole('radio', { name: 'Yes' }).click()
  await page.getByRole('button', { name: 'Tap to sign' }).click()
  await drawSignature(page)
  await button(page, 'Submit').click()
}

async function inspectPlant(page: Page) {
  await expect(page.getByText('Form: Plant inspection')).toBeVisible()
  for (const question of ['Oil and coolant', 'Lights and alarms'])
    await page.getByRole('group', { name: question }).getByRole('radio', { name: 'Yes' }).click()
  await button(page, 'Submit').click()
}

test('the forms of a shift are asked for one after the other, then the worker signs where they were', async ({
  page,
  platform,
}) => {
  await openTimesheet(page, platform)
  await button(page, 'Sign and Submit').click()
  await expect(page.getByText('Daily prestart and Plant inspection are required')).toBeVisible()
  await button(page, 'Start').click()

  // Whoever walks away from a form is back where they were, and is not asked again by itself.
  await expect(page.getByText('Form: Daily prestart')).toBeVisible()
  await page.goBack()
  await expect(page).toHaveURL(/#\/timesheet\//)
  await expect(page.getByText('Form: Daily prestart')).toBeHidden()
  await button(page, 'Sign and Submit').click()
  await button(page, 'Start').click()

  // The timesheet takes up the thread: the next form, and then the signature.
  await fillInPrestart(page)
  await inspectPlant(page)
  await expect(page).toHaveURL(/#\/timesheet\//)
  await expect(page.getByText('Sign in the shaded area')).toBeVisible()
  const [first] = allocations(platform)
  const submitted = work(platform).formResults.where(
    ({ allocationId, inProgress }) => allocationId === first!.id && !inProgress,
  )
  expect(submitted.map(({ formId }) => formId)).toEqual([PRESTART, PLANT])
})

test('a form that was handed in by phone is not asked for again by tablet', async ({
  page: phone,
  platform,
  browser,
  contextOptions,
}) => {
  const { timesheets } = work(platform)
  // Other days would ask for forms of their own.
  for (const { id } of timesheets.where(({ userId }) => userId === MIA))
    timesheets.change(id, { completedAt: work(platform).stamp() })
  await openTimesheet(phone, platform)
  const tablet = await browser.newPage({ ...contextOptions, baseURL: platform.origin })
  await tablet.clock.install({ time: platform.clock() })
  await signIn(tablet, 'mia', { path: '/#/dailyLog/timesheets/review' })
  await expect(tablet.getByText('Total hours')).toBeVisible()

  await button(phone, 'Sign and Submit').click()
  await button(phone, 'Start').click()
  await fillInPrestart(phone)
  await expect(phone.getByText('Form: Plant inspection')).toBeVisible()
  await button(tablet, 'Sign and Submit').click()
  await expect(tablet.getByText('Plant inspection is required')).toBeVisible()
  await button(tablet, 'Cancel').click()

  await inspectPlant(phone)
  await expect(phone.getByText('Sign in the shaded area')).toBeVisible()
  platform.fail({ operation: 'getFormsOfAllocation', status: 500, times: 1 })
  await button(tablet, 'Sign and Submit').click()
  // Without an answer the tablet says what it knows.
  await expect(tablet.getByText('Plant inspection is required')).toBeVisible()
  await button(tablet, 'Cancel').click()
  await button(tablet, 'Sign and Submit').click()
  await expect(tablet.getByText('Sign in the shaded area')).toBeVisible()
})
