import type { Page } from '@playwright/test'
import type { RunningPlatform } from '../local-platform/index'
import { expect, test } from './app'
import { inTheApp, signIn } from './signIn'

const entries = (page: Page) => page.getByTestId('global-menu-item')
const entry = (page: Page, name: string) =>
  entries(page).filter({ has: page.getByText(name, { exact: true }) })
const names = (page: Page) => entries(page).locator('[data-testid=global-text-component]')

/** The older home, whose menu shows every area. */
const older = { tenantId: 'harbour' }
const SAM = 21

async function goOffline(page: Page) {
  await entry(page, 'Go Offline').click()
  await expect(page.getByText('Loading data for offline mode.')).toBeVisible()
  await expect(entry(page, 'Go Online')).toBeVisible()
  await expect(page.getByText('Loading data for offline mode.')).toBeHidden()
}

test('shows what the tenant, its flags and the user’s roles allow', async ({ page, platform }) => {
  await signIn(page, 'sam', older)
  const areas = ['My Items', 'Allocations', 'Timesheets', 'Site Diary', 'Dockets', 'Forms', 'Go Offline']
  await expect(names(page)).toHaveText(areas)
  await expect(page.locator('.user-avatar img')).toBeVisible()

  platform.systemMessages = ['No timesheets on Sunday.']
  Object.assign(platform.people.user('harbour', SAM)!, {
    isProjectSupervisor: false,
    isRoleSupervisor: false,
  })
  platform.setFlag('ordersAtRootLevel', true, 'harbour')
  platform.setFlag('appEnableDailyLog', true, 'harbour')
  platform.setSetting('harbour', 'mobile_menu_hide_items', 1)
  platform.setSetting('harbour', 'feat_digital_dockets', 0)
  platform.setSetting('harbour', 'mobile_offline', 0)
  await page.reload()
  await inTheApp(page)
  await expect(names(page)).toHaveText(['Daily Log', 'Forms', 'Orders'])
  await expect(page.getByText('No timesheets on Sunday.')).toBeVisible()
  await entry(page, 'Orders').click()
  await expect(page).toHaveURL(/#\/orders$/)
})

test('without a connection says what needs one, and keeps the way back', async ({ page, context }) => {
  await signIn(page, 'sam', older)
  await goOffline(page)
  await expect(names(page).last()).toHaveText('Go Online')
  await entry(page, 'My Items').click()
  await expect(page.getByText('You’re offline, to view this information')).toBeVisible()
  await expect(page).not.toHaveURL(/myitems/)

  await context.setOffline(true)
  const noConnection = entry(page, 'Go Online').locator('svg')
  await expect(noConnection).toHaveCount(2)
  await entry(page, 'Allocations').click()
  await expect(page).toHaveURL(/#\/allocations\//)
  await page.goBack()

  await context.setOffline(false)
  await expect(noConnection).toHaveCount(1)
  await entry(page, 'Go Online').click()
  await expect(names(page).last()).toHaveText('Go Offline')
})

test('leaves the search again, in the look of each phone', async ({ page }) => {
  for (const mode of ['md', 'ios']) {
    await signIn(page, 'sam', { ...older, path: `/?ionic:mode=${mode}` })
    await page.getByTestId('search-icon-button').click()
    await page.locator('.searchbar-cancel-button:visible').click()
    await entry(page, 'Forms').click()
    await expect(page).toHaveURL(/#\/forms/)
  }
})

/** What a day without a connection is made of, on the older screens and on the newer ones. */
const needed = ['offlineAllocationCache', 'offlineFormCache', 'offlineTimesheetCache', 'getWorkerDayByDate']

test('fetches a day’s work before it goes offline, and sends what was done when it is back', async ({
  page,
  platform,
}) => {
  await signIn(page, 'mia')
  await page.getByTestId('menu-button').click()
  await expect(names(page)).toHaveText(['My Items', 'Dockets', 'Forms', 'Orders', 'Go Offline'])
  await goOffline(page)
  for (const operation of needed) expect(platform.arrived(operation)).not.toHaveLength(0)

  await page.getByTestId('home-button').click()
  await checkIn(page)
  expect(savedTimesheets(platform)).toHaveLength(0)

  await page.getByTestId('menu-button').click()
  await entry(page, 'Go Online').click()
  await expect.poll(() => savedTimesheets(platform)).toHaveLength(1)
  await expect(names(page).last()).toHaveText('Go Offline')
})

const savedTimesheets = (platform: RunningPlatform) => platform.arrived('saveDailyLogTimesheet')

async function checkIn(page: Page) {
  await page.getByTestId('check-in-button').first().click()
  await page.locator('ion-modal').getByText('Formwork').click()
  await page.locator('ion-modal').getByRole('button', { name: 'Start' }).click()
  await expect(page.getByTestId('running-timesheet')).toContainText('Formwork')
  await expect(page.getByText('successfully checked into')).toBeHidden()
}
