import { AxeBuilder } from '@axe-core/playwright'
import type { Page } from '@playwright/test'
import { expect, test } from './app'
import { encodeGlobalId } from '../src/util/globalId'
import { endTextsInMarkup, FROM_A_TEXT } from './markup'
import { signIn } from './signIn'
import { work } from './workday'

type Open = (page: Page) => Promise<unknown>

async function openBreak(page: Page) {
  await page.getByTestId('add-button').click()
  await page.locator('ion-action-sheet').getByText('Add Timesheet').click()
  await page.getByText('Teal Creek Bridge Replacement').first().click()
  await page.getByText('Concreter').click()
  await page.getByRole('button', { name: 'Add Break' }).click()
}

const askForLeave: Open = async (page) => {
  await page.getByRole('button', { name: 'New Leave' }).click()
  await page.getByText('Annual leave').last().click()
}

const staffShift: Open = async (page) => {
  await page.getByText('Concreter').last().click()
  await page.getByText('Add New').click()
}

/** Every screen, and whatever opens over one: a row for each new one. */
const screens: [name: string, path: string, open?: Open][] = [
  ['My Day', '/shifts'],
  ['the calendar', '/shifts', (page) => page.locator('.day-picker-date').click()],
  ['the choice of an activity', '/shifts', (page) => page.getByTestId('check-in-button').first().click()],
  ['the menu', '/menu'],
  ['a sheet of buttons', '/menu', (page) => page.getByTestId('add-button').click()],
  ['a short message', '/menu', (page) => page.context().setOffline(true)],
  ['the break in a new timesheet', '/menu', openBreak],
  ['the daily log', '/dailyLog'],
  ['the timesheets to be signed', '/dailyLog/timesheets/review'],
  ['My Profile', '/profile'],
  ['My Details', '/profile/mydetails'],
  ['Language and Media', '/profile/updatePreference'],
  ['a new password', '/profile/updatepassword'],
  ['Availability', '/profile/availability'],
  ['leave', '/profile/leaveRequests/list/upcoming'],
  ['a request for leave', '/profile/leaveRequests/list/previous', askForLeave],
  ['the competencies', '/profile/compliance/competency'],
  ['a request for an induction', '/profile/request/induction'],
  ['My Items', '/myitems'],
  ['documents', '/myitems/documents/'],
  ['a document by e-mail', '/myitems/documents/1/email'],
  ['assets', '/myitems/assets/'],
  ['the papers of an asset', '/myitems/asset/201/documents/'],
  ['a worker of the crew', '/myitems/worker/13/timesheets/'],
  ['contacts', '/myitems/contacts/'],
  ['orders', '/myitems/orders/list/'],
  ['an order', '/myitems/orders/4101/details'],
  ['a new order', '/myitems/orders/create'],
  ['the crew’s shifts', '/myitems/crewAllocations'],
  ['the scanner without a camera', '/scanner'],
  ['a form', '/form/603'],
  ['a missing form', '/form/603/inprogress/1'],
  ['the forms', '/forms/forms/'],
  ['forms that were handed in', '/forms/submitted/'],
  ['a form that was handed in', '/formresult/60001'],
  ['the choice of a form', '/shifts', (page) => page.getByTestId('other-form').first().click()],
  ['the messages of an order', '/shifts', (page) => page.getByTestId('order-messages').first().click()],
  ['a shift', '/allocations-two/VHJhY2tpbmdBbGxvY2F0aW9uOjQwMDA3'],
  ['the older messages of an order', '/journals/orders/4101'],
  ['an older chargeable item', '/material/add/order/4101/orderTask/4201'],
  ['the shifts of an order', '/myitems/orders/4101/shifts'],
  ['the choice of a worker for a shift', '/myitems/orders/4101/shifts', staffShift],
  ['the orders of a day', '/orders'],
  ['the dockets', '/dockets/results'],
  ['a docket', '/docketTemplate/651'],
  ['a submitted docket', '/digitaldocket/view/66001'],
  ['a paper docket', '/docket/capture'],
  ['a question', '/profile', (page) => page.getByText('Reset Application').click()],
]

test.beforeEach(({ platform }) => endTextsInMarkup(platform))

for (const [name, path, open] of screens) {
  test(`${name} speaks to those who don’t see it`, async ({ page }) => {
    await signIn(page, 'mia', { path: `/#${path}` })
    await check(page, open)
  })
}

test('a site diary and its timesheets speak to those who don’t see them', async ({ page, platform }) => {
  const today = work(platform).today()
  // Of yesterday: it has something in each section.
  const { orderId, date } = work(platform)
    .diaries.where((diary) => diary.date < today)
    .at(-1)!
  const pathOf = (day: string) =>
    `/#/siteDiary-next/${encodeURIComponent(encodeGlobalId('Order', orderId)!)}_${day}`
  const button = (name: string) => page.getByRole('button', { name, exact: true })
  await signIn(page, 'sam', { tenantId: 'ridgeline', path: pathOf(date) })
  for (const name of ['Progress', 'Additional Questions', 'Chargeable Items', 'Notes'])
    await button(name).click()
  await check(page)
  await check(page, () => button('Add: Progress').click())
  await button('Cancel').click()
  await check(page, () => page.getByText('Concrete pour').first().click())
  await button('Cancel').click()
  await page.getByText('3 Workers').click()
  await check(page)
  await page.locator('.timesheet-card').first().click()
  await check(page)
  await page.goto('about:blank')
  await page.goto(`${pathOf(today)}/timesheets/bulk/`)
  await expect(button('+ Add Worker')).toBeVisible()
  await check(page)
})
test('an order-based site diary speaks to those who don’t see it', async ({ page, platform }) => {
  const { orderRoles, diaries } = platform.world.of('harbour')
  const { id, orderId } = diaries.find(({ submission }) => !!submission)!
  const task = `orderTask/${orderRoles.find((role) => role.orderId === orderId)!.id}`
  await signIn(page, 'sam', { tenantId: 'harbour', path: `/#/siteDiary/${id}` })
  const pages = ['workers', 'times', 'times/bulkSelect/22,23', 'times/bulkApply/22,23', 'allowances']
  for (const path of [...pages.map((name) => `${task}/${name}`), 'note/add', 'quantities/actuals']) {
    await page.goto('about:blank')
    await page.goto(`/#/siteDiary/${id}/${path}`)
    await expect(page.getByTestId('global-button-component').last()).toBeVisible()
    await check(page)
  }
})

/** Of the older design, where Olive works. */
const olderScreens: [name: string, path: string][] = [
  ['the week', '/allocations/today'],
  ['a day’s shift', '/allocation/40005'],
  ['the map of a shift', '/allocation/40005/map/-1'],
  ['a check-out', '/allocation/40005/checkout'],
  ['the choice of a crew', '/allocation/40005/docket/651/crew/all'],
  ['the crew of a shift', '/allocation/40005/timesheetcrew'],
  ['a model', '/autodesk/view/bimProject/b.501/bimDocument/model-501'],
  ['the timesheets', '/timesheets/mytimesheets'],
  ['a timesheet', '/timesheets/mytimesheets/70001/details'],
  ['a new timesheet', '/timesheets/add'],
  ['the signing of timesheets', '/timesheets/mytimesheets/sign/70004'],
  ['the choice of a docket', '/timesheets/301/add/docket'],
]

for (const [name, path] of olderScreens) {
  test(`${name} speaks to those who don’t see it`, async ({ page }) => {
    await signIn(page, 'olive', { path: `/#${path}` })
    await check(page)
  })
}

test('the older menu and the sign-in speak to those who don’t see them', async ({ page }) => {
  await page.goto('/')
  await expect(page.getByRole('button', { name: 'Login' })).toBeVisible()
  await check(page)
  await signIn(page, 'sam', { tenantId: 'harbour' })
  await check(page)
})

async function check(page: Page, open?: Open) {
  await page.waitForLoadState('networkidle')
  if (open) {
    await open(page)
    const overlay = page.locator('ion-modal, ion-action-sheet, ion-toast').filter({ visible: true })
    await expect(overlay).toHaveCount(1)
  }
  // What people write stays a text, also when it looks like markup.
  await expect(page.locator(FROM_A_TEXT)).toHaveCount(0)
  // What slides in has its name when it has come to rest.
  await expect(async () => expect(await faults(page)).toEqual([])).toPass({ timeout: 20_000 })
}

async function faults(page: Page): Promise<string[]> {
  // The colours are the brand's.
  const { violations } = await new AxeBuilder({ page }).disableRules('color-contrast').analyze()
  return violations
    .filter(({ impact }) => impact === 'serious' || impact === 'critical')
    .flatMap(({ id, nodes }) => nodes.map(({ html }) => `${id}: ${html}`))
}
