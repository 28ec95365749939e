/*
 * Checks which screen shows and what the address reads after steps back, reloads, links from
 * outside, a screen that throws and a lost connection. The tests sign in first, through signIn or,
 * for the phone, signInOnPhone, and after a reload they wait with inTheApp before they touch the
 * page. The pages visited are kept in localStorage, so one test writes them there and reloads to
 * have them read. Where code files are held back or replaced, the route has to stand before the
 * screen is opened.
 */
import type { Page } from '@playwright/test'
import { expect, test } from './app'
import { openLink, signInOnPhone } from './phone'
import { inTheApp, signIn } from './signIn'

/** Taps the back button of the page on screen, once the one before has left. */
async function tapBack(page: Page) {
  // Playwright refuses to click a locator with two matches, so the count is waited for first. This
  // also keeps the second of two taps in a row from hitting the page that is just leaving.
  const button = page.getByRole('button', { name: 'Back', exact: true })
  await expect(button).toHaveCount(1)
  await button.click()
}

const entry = (page: Page, name: string) => page.getByTestId('global-menu-item').filter({ hasText: name })
/**
 * The path goes into the pattern unescaped, and the $ ties it to the end: at('/') fits '/#/' but
 * not '/#/menu'.
 */
const at = (path: string) => new RegExp(`#${path}$`)

/** The start reads where the user has been from here. */
const setStack = (page: Page, stack: string[][]) =>
  page.evaluate((text) => localStorage.setItem('navigation_stack', text), JSON.stringify(stack))

test('the way back goes page by page, also after a reload and by the browser’s own button', async ({
  page,
}) => {
  await signIn(page, 'olive', { path: '/#/menu' })
  await entry(page, 'Forms').click()
  await expect(page).toHaveURL(at('/forms/forms/'))

  await page.reload()
  await inTheApp(page)
  await expect(page).toHaveURL(at('/forms/forms/'))
  await page.goBack()
  await expect(page.getByText('Explore')).toBeVisible()
  await entry(page, 'Dockets').click()
  // The first tap leads from Dockets to the menu, the second from the menu home.
  await tapBack(page)
  await tapBack(page)
  await expect(entry(page, 'Timesheets')).toBeVisible()
  await expect(page).toHaveURL(at('/'))
})

test('a modal layer opened before a reload is left as a whole', async ({ page }) => {
  await signIn(page, 'olive', { path: '/#/form/7' })
  // The last page of the last layer has to be the open address. The first tap goes from /form/7 to
  // the page before it in the same layer, the second leaves that layer for /menu, the end of the
  // one below.
  await setStack(page, [
    ['/', '/menu'],
    ['/myitems/orders/create', '/form/7'],
  ])
  await page.reload()
  await inTheApp(page)
  await tapBack(page)
  await expect(page).toHaveURL(at('/myitems/orders/create'))
  await tapBack(page)
  await expect(page.getByText('Explore')).toBeVisible()
})

test('an open dialog takes the browser’s back for itself', async ({ page }) => {
  await signIn(page, 'mia')
  await page.getByTestId('menu-button').click()
  await expect(page.getByText('Explore')).toBeVisible()
  await page.getByTestId('add-button').click()
  await expect(page.getByText('Add Timesheet')).toBeVisible()
  await page.goBack()
  await expect(page.getByText('Add Timesheet')).toBeHidden()
  await expect(page).toHaveURL(at('/menu'))
  // Closing the dialog used up one step, so this one leaves the menu.
  await page.goBack()
  await expect(page).toHaveURL(at('/shifts'))
})

test.describe('an address from outside', () => {
  test('opens its screen, with signs that mean something in addresses', async ({ page }) => {
    // %2F, %3F and %23 are a slash, a question mark and a hash within one name. Decoded too early
    // they would split the path or cut it off, so the address must still show them encoded.
    const path = '/forms/forms/20T%2F25T%20why%3F%20%23%203'
    await signIn(page, 'olive', { path: `/#${path}` })
    await page.reload()
    await inTheApp(page)
    await expect(page).toHaveURL(new RegExp(`#${path}$`))
    await tapBack(page)
    await expect(entry(page, 'Forms')).toBeVisible()
  })

  test('of an older page leads to the one in its place', async ({ page }) => {
    await signIn(page, 'mia', { path: '/#/dailyLog/allocation/42/team/workers/7' })
    await expect(page).toHaveURL(at('/allocations-two/42/team/workers/7'))
  })

  for (const path of ['/nowhere/to/be/found', '/login'])
    test(`leads home where there is no such page: ${path}`, async ({ page }) => {
      await signIn(page, 'olive', { path: `/#${path}` })
      await expect(entry(page, 'Forms')).toBeVisible()
      await expect(page).toHaveURL(at('/'))
    })
})

test.describe('a screen that breaks', () => {
  test.beforeEach(async ({ page }) => {
    // The module loads and has the expected export, so the failure comes when the screen renders,
    // not when its code is fetched.
    await page.route(/SecondaryMenu-[^/]*\.js$/, (route) =>
      route.fulfill({
        contentType: 'text/javascript',
        body: 'export function SecondaryMenu() { throw new Error("The menu is broken") }',
      }),
    )
    await signIn(page, 'mia')
    await page.getByTestId('menu-button').click()
    await expect(page.getByText('The menu is broken')).toBeVisible()
  })

  for (const way of ['Back', 'Go home'])
    test(`"${way}" leads into the app again`, async ({ page }) => {
      await page.getByRole('button', { name: way }).click()
      await inTheApp(page)
      await expect(page).toHaveURL(at('/shifts'))
    })
})

test('a screen whose code was cut off comes by itself with the connection', async ({ page, context }) => {
  const menu = /SecondaryMenu-[^/]*\.js$/
  await page.route(menu, (route) => route.abort())
  await signIn(page, 'mia')
  await context.setOffline(true)
  await page.getByTestId('menu-button').click()
  await expect(page.getByText('not available while offline')).toBeVisible()
  // Lifted while still offline, since a new try on reconnecting would otherwise be aborted again.
  await page.unroute(menu)
  await context.setOffline(false)
  await expect(page.getByRole('heading', { name: 'Explore', exact: true })).toBeVisible()
})

/** One screen of each room, with what its heading says. */
const rooms = {
  '/menu': 'Explore',
  '/allocations/today': 'Allocations',
  '/material/add/order/4101/orderTask/5101': 'Add Chargeable Item',
  '/dailyLog': 'Daily Log',
  '/docket/capture': 'Docket',
  '/forms/forms/': 'Forms',
  '/myitems': 'My Items',
  '/journals/orders/4101': 'Order Messages',
  '/orders': 'Orders',
  '/profile/availability': 'Availability',
  '/siteDiary-next/T3JkZXI6NDEwMQ==_2027-01-01/timesheets': 'Timesheets',
  '/siteDiary': 'Daily Site Diary',
  '/timesheets/add': 'Add Timesheet',
  '/shifts': /Today$/,
}

test('a worker who loses the connection can still open every page', async ({ page, context }) => {
  // The last one that comes while the page has nothing else to do.
  const last = page.waitForResponse(/AddCrewTimesheets/)
  await signInOnPhone(page, 'mia')
  // A response is there as soon as its headers are. finished() waits for the body too, which going
  // offline could cut off.
  await (await last).finished()
  await context.setOffline(true)
  for (const [path, heading] of Object.entries(rooms)) {
    await openLink(page, path)
    // exact has no effect on a pattern, so the heading of /shifts may have more text before
    // "Today".
    await expect(page.getByRole('heading', { name: heading, exact: true }).first()).toBeVisible()
  }
})
