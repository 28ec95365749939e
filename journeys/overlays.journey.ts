import type { Page } from '@playwright/test'
import { encodeGlobalId } from '../src/util/globalId'
import { expect, test } from './app'
import { signIn } from './signIn'
import { work } from './workday'

/** One of each kind that a tap outside closes: the page that it is on, and how it is opened there. */
const overlays: [kind: string, path: string, open: (page: Page) => Promise<void>][] = [
  ['an app-wide question', '/profile', (page) => page.getByText('Reset Application').click()],
  ['a sheet of buttons', '/profile', (page) => page.getByTestId('add-button').click()],
  ['a sheet', '/profile', (page) => page.getByRole('button', { name: 'Ridgeline Civil' }).last().click()],
  ['a calendar', '/shifts', (page) => page.locator('.day-picker-date').click()],
]

for (const look of ['md', 'ios']) {
  test(`whatever lies over a page closes by a tap outside and by going back, and opens again (${look})`, async ({
    page,
  }) => {
    const overlay = page.locator('ion-modal, ion-action-sheet').filter({ visible: true })
    await signIn(page, 'sam', { tenantId: 'ridgeline', path: `/?ionic:mode=${look}#/menu` })
    for (const [kind, path, open] of overlays) {
      await page.getByTestId('home-button').click()
      if (path === '/profile') await page.getByRole('button', { name: 'Profile' }).click()

      await open(page)
      await expect(overlay, kind).toHaveCount(1)
      // One that is still sliding in doesn't take it.
      await expect(async () => {
        await page.mouse.click(195, 8)
        await expect(overlay, kind).toHaveCount(0, { timeout: 1000 })
      }).toPass()

      await open(page)
      await expect(overlay, kind).toHaveCount(1)
      await page.goBack()
      await expect(overlay, kind).toHaveCount(0)
      await expect(page).toHaveURL(new RegExp(`#${path}$`))

      await open(page)
      await expect(overlay, kind).toHaveCount(1)
      await overlay.getByRole('button', { name: 'Cancel' }).click()
      await expect(overlay, kind).toHaveCount(0)
    }
  })
}

test('the sheet that led to another page is gone on the way back', async ({ page }) => {
  await signIn(page, 'mia')
  await page.getByTestId('add-button').click()
  await page.locator('ion-action-sheet').getByText('Add Timesheet').click()
  await expect(page).toHaveURL(/#\/timesheet\/new/)
  await page.getByRole('button', { name: 'Back', exact: true }).click()
  await expect(page.getByTestId('bar')).toBeVisible()
  // Long enough for a sheet to come.
  await page.waitForTimeout(600)
  await expect(page.locator('ion-action-sheet').filter({ visible: true })).toHaveCount(0)
})

test('a tap on a list that is still sliding in chooses nothing', async ({ page }) => {
  await signIn(page, 'sam', { tenantId: 'harbour', path: '/#/timesheets/supervisor' })
  await page.getByRole('button', { name: 'Add Timesheet', exact: true }).click()
  await expect(page.locator('.screen-title')).toHaveText(['Select workers'])
  await page.getByText('Ben Kaya').click()
  await page.getByRole('button', { name: 'Next', exact: true }).click()
  // Halts the list halfway.
  await page.evaluate(() =>
    new MutationObserver((_, observer) => {
      if (!document.querySelector('[role=dialog]')) return
      observer.disconnect()
      for (const motion of document.getAnimations()) {
        motion.pause()
        motion.currentTime = 150
      }
    }).observe(document.body, { childList: true, subtree: true }),
  )
  await page.getByRole('button', { name: 'Client' }).click()
  const list = page.getByRole('dialog')
  const choice = list.getByText('Kestrel Water', { exact: true })
  const { x, y } = (await choice.boundingBox())!
  await page.mouse.click(x + 5, y + 5)
  // Long enough for a list to go.
  await page.waitForTimeout(400)
  await expect(list).toBeVisible()
  await page.evaluate(() => document.getAnimations().forEach((motion) => motion.finish()))
  await choice.click()
  await expect(list).toHaveCount(0)
  await expect(page.getByRole('button', { name: 'Client' })).toContainText('Kestrel Water')
})

test('a question that comes over an open list has the focus for itself, and gives it back', async ({
  page,
  platform,
}) => {
  const errors: string[] = []
  page.on('pageerror', ({ message }) => errors.push(message))
  const { orders } = work(platform)
  const { id } = orders.find(({ name }) => name.startsWith('Bridge deck'))!
  const fields = [
    { id: 1, type: 'client', parent_type: 'dropahead', question: 'Visitor' },
    { id: 2, type: 'text', question: 'Why' },
  ]
  orders.change(id, { diaryQuestions: JSON.stringify({ fields }) })
  const diary = encodeURIComponent(`${encodeGlobalId('Order', id)}_${work(platform).today()}`)
  await signIn(page, 'sam', { tenantId: 'ridgeline', path: `/#/siteDiary-next/${diary}` })
  await page.getByRole('button', { name: 'Edit: Additional Questions' }).click()
  await page.getByRole('textbox', { name: 'Why' }).fill('Tour')

  // Both are tapped before either has come.
  const visitor = page.getByRole('group', { name: 'Visitor' }).getByRole('textbox')
  await expect(visitor).toBeEnabled()
  const cancel = await page.getByRole('button', { name: 'Cancel' }).first().elementHandle()
  await visitor.evaluate((field: HTMLElement, other) => {
    field.click()
    ;(other as HTMLElement).click()
  }, cancel)
  const question = page.locator('ion-modal.dialog.show-modal')
  await question.getByRole('button', { name: 'Cancel' }).click()
  await expect(question).toHaveCount(0)
  await expect(page.getByLabel('Search Clients')).toBeFocused()
  await page.getByText('Kestrel Water').click()
  await expect(visitor).toHaveValue('Kestrel Water')
  expect(errors).toEqual([])
})
