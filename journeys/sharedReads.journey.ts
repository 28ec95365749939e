import type { Page } from '@playwright/test'
import { orderOfShift } from '../local-platform/world/orders'
import { builtAppFolder, expect, test } from './app'
import { filesFromTheDevice } from './ownFiles'
import { signIn } from './signIn'
import { checkIn, MIA, running, setClock, work } from './workday'

// Pages share what the device knows of an order, a project or a day. What one of them reads takes nothing from another.

const day = (page: Page) => page.getByTestId('day-list')

const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true })

test('who has looked at the orders can check out, also without a connection', async ({ page, platform }) => {
  await setClock(page, platform, '08:00')
  await filesFromTheDevice(page.context(), builtAppFolder)
  await signIn(page, 'mia')
  await checkIn(page, 'Formwork')
  await page.clock.fastForward('02:00:00')
  await button(page, 'Explore').click()
  await page.getByText('Orders', { exact: true }).click()
  await expect(page).toHaveURL(/#\/orders/)
  await expect(page.getByText('Bridge deck').first()).toBeVisible()
  await page.context().setOffline(true)
  await button(page, 'Go home').click()
  await expect(running(page)).toContainText('Formwork')
  await page.getByTestId('checkOutButton').click()
  await expect(page).toHaveURL(/#\/timesheet\//)
})

test('a timesheet for a project without a shift stands in the day', async ({ page, platform }) => {
  const { timesheets, allocations, shifts, projects } = work(platform)
  const mine = allocations
    .where(({ userId }) => userId === MIA)
    .map(({ shiftId }) => orderOfShift(work(platform), shifts.need(shiftId)).projectId)
  const elsewhere = projects.find(({ id }) => !mine.includes(id))!
  const { id: _, ...known } = timesheets.find(({ userId }) => userId === MIA)!
  const { id: projectId, clientId } = elsewhere
  const date = work(platform).today()
  timesheets.add({ ...known, date, allocationId: null, orderId: null, clientId, projectId })
  await signIn(page, 'mia')
  await expect(day(page).locator('ion-card')).toHaveCount(3)
  await expect(day(page)).toContainText(elsewhere.name)
})

test('a late answer of My Day takes no diary from the screen', async ({ page }) => {
  await signIn(page, 'sam', { tenantId: 'ridgeline' })
  await expect(day(page)).toBeVisible()
  await button(page, 'Site Diary').click()
  await expect(page.getByText('Work Total')).toBeVisible()

  let release = () => undefined as void
  const held = new Promise<void>((resolve) => (release = resolve))
  let isAnswered = false
  await page.route('**/graphql*', async (route) => {
    if (!route.request().postData()?.includes('supervisorShifts')) return route.fallback()
    const response = await route.fetch()
    await held
    await route.fulfill({ response })
    isAnswered = true
  })
  await button(page, 'Back').click()
  await button(page, 'Site Diary').click()
  await button(page, '+ Add Note').click()
  const note = page.locator('ion-modal.show-modal').getByLabel('Note', { exact: true })
  await note.fill('Pump arrived late')
  release()
  await expect.poll(() => isAnswered).toBe(true)
  await page.waitForTimeout(1000)
  await expect(note).toHaveValue('Pump arrived late')
})
