/*
 * Plays a supervisor who writes down a crew in a site diary, from picking workers through times
 * and allowances to the signature. The helpers move between pages and return only when the next
 * page has settled, so that each step finds its buttons once. `beginDiary` comes first in each
 * test: it prepares the platform, signs in and opens the order's diary. What was entered is then
 * checked on the page, after a reload, or in the platform's own data. The groups run in different
 * time zones.
 */
import type { Page } from '@playwright/test'
import type { RunningPlatform } from '../local-platform/index'
import { expect, test } from './app'
import { drawSignature } from './drawSignature'
import { signIn } from './signIn'

const ORDER = 4101
/**
 * Her user id on the platform, by which her timesheets are found at the end.
 */
const LUCY = 24

const work = (platform: RunningPlatform) => platform.world.of('harbour')
/**
 * Exact, because a loose name such as "Save" would also match "Saved".
 */
const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true })
const part = (page: Page, name: string) => page.getByRole('region', { name, exact: true })
const sheet = (page: Page) => page.getByRole('dialog')

/** Today's diary of the order, with nobody's own timesheets beside it. */
async function beginDiary(page: Page, platform: RunningPlatform) {
  const { timesheets } = work(platform)
  const today = work(platform).today()
  // Done before signing in, so the page does not load them first.
  timesheets.where(({ date }) => date === today).forEach(({ id }) => timesheets.remove(id))
  await signIn(page, 'sam', { tenantId: 'harbour', path: '/#/siteDiary' })
  await openDiary(page)
}

async function openDiary(page: Page) {
  await page
    .getByTestId('site-diary-card')
    .filter({ hasText: `#${ORDER}` })
    .click()
  // The diary counts as open once its first task is there.
  await expect(part(page, 'Concreter')).toBeVisible()
}

async function addWorker(page: Page, name: string) {
  await button(page, '+ Add New Worker').click()
  await sheet(page).getByText(name).click()
  // A sheet that is still closing could be taken for the next one, or catch the next tap.
  await expect(sheet(page)).toHaveCount(0)
}

/** To the next page, as soon as its button can be tapped; the one before has slid out then. */
async function goOn(page: Page, name: string, to: RegExp) {
  // The button tells its state through `aria-disabled`, which is waited for here, as it may depend
  // on something still being worked out.
  await expect(button(page, name)).toHaveAttribute('aria-disabled', 'false')
  await button(page, name).click()
  await expect(page).toHaveURL(to)
  // During the slide both pages have a back button, and a search for one would find two.
  await expect(page.getByTestId('appBar-goBack')).toHaveCount(1)
}
const toTimes = (page: Page) => goOn(page, 'Next', /\/times$/)
const toAllowances = (page: Page) => goOn(page, 'Next', /\/allowances$/)
/**
 * The number at the end is required, so the list at /siteDiary does not pass for a diary.
 */
const toDiary = (page: Page) => goOn(page, 'Done', /\/siteDiary\/\d+$/)

test.describe('in Sydney', () => {
  test.use({ timezoneId: 'Australia/Sydney' })

  test('a crew is written down; who worked in two tasks at once has to be cleared up before it is signed', async ({
    page,
    platform,
  }) => {
    await beginDiary(page, platform)
    await part(page, 'Concreter').getByRole('button', { name: 'Get Started' }).click()
    await addWorker(page, 'Lucy Amari')
    await toTimes(page)
    await expect(part(page, 'Lucy Amari')).toContainText('Plant operator')
    await toAllowances(page)
    await page.getByText('Meal allowance').click()
    await sheet(page).getByText('Lucy Amari').click()
    await button(page, 'Save').click()
    // Only Lucy was ticked, though others are in the crew.
    await expect(page.getByText('1 workers applied')).toBeVisible()
    await toDiary(page)
    // The second task is taken through with its times untouched, so Lucy stands in both at the
    // same hours.
    await part(page, 'Plant operator').getByRole('button', { name: 'Get Started' }).click()
    await toTimes(page)
    await toAllowances(page)
    await toDiary(page)
    const overlap = page.getByText('1 worker has overlapping time within this site diary')
    await expect(overlap).toBeVisible()
    // The overlap is not only reported, it also holds back the signature.
    await expect(button(page, 'Get It Signed')).toHaveAttribute('aria-disabled', 'true')

    await page.getByTestId('appBar-goBack').click()
    await expect(page.getByText('Saved', { exact: true })).toBeVisible()
    // After the reload nothing is left in the page's memory, so what follows was kept as a draft.
    await page.reload()
    await openDiary(page)
    const concreters = part(page, 'Concreter')
    // The crew is folded; its workers are in reach only after this tap.
    await concreters.getByRole('button', { expanded: false }).click()
    const lucy = concreters.getByTestId('worker').filter({ hasText: 'Lucy Amari' })
    await expect(lucy).toContainText('7:00AM - 3:30PM')
    await expect(lucy).toContainText('Meal allowance')

    // She came back for the night.
    await concreters.getByRole('button', { name: 'Edit' }).click()
    await toTimes(page)
    await part(page, 'Lucy Amari').getByLabel('Timesheet').fill('22:00')
    await part(page, 'Lucy Amari').getByLabel('End time').fill('06:00')
    // An end earlier than the start counts as the next day. From 22:00 to 06:00 are eight hours,
    // of which the page counts 7:30, half an hour less.
    await expect(part(page, 'Lucy Amari')).toContainText('7:30 H')
    await toAllowances(page)
    await toDiary(page)
    // The task's line runs from the earliest start to the latest end: 7:00AM from the others,
    // 6:00AM of the next day from Lucy.
    await expect(concreters).toContainText('7:00AM - 6:00AM (+1)')
    await expect(overlap).toBeHidden()

    await goOn(page, 'Get It Signed', /\/sign$/)
    // The buttons stay over the foot of the page.
    await page
      .locator('canvas')
      .first()
      .evaluate((pad) => pad.scrollIntoView({ block: 'center' }))
    await drawSignature(page, 0)
    await button(page, 'Approve').click()
    await button(page, 'OK').click()
    await expect(page.getByText('Submitted', { exact: true })).toBeVisible()
    // Once submitted, the draft must be gone, or the diary could be sent again.
    await expect(page.getByText('Saved', { exact: true })).toBeHidden()
    const today = work(platform).now()
    // Lucy has two timesheets for today, one for each task. Sorted by start, the morning's comes
    // first and is skipped. ISO times sort correctly as text as long as they share an offset.
    const [, night] = work(platform)
      .timesheets.where(({ userId, date }) => userId === LUCY && date === today.toISODate())
      .map(({ entries }) => entries[0]!)
      .sort((a, b) => a.startAt!.localeCompare(b.startAt!))
    // Sixteen characters reach to the minutes and leave out seconds and offset. The end has to
    // carry tomorrow's date.
    expect([night!.startAt!.slice(0, 16), night!.endAt!.slice(0, 16)]).toEqual([
      `${today.toISODate()}T22:00`,
      `${today.plus({ days: 1 }).toISODate()}T06:00`,
    ])
  })
})

test('what a supervisor enters outlasts a reload, and a swipe that plays by itself changes nothing', async ({
  page,
  platform,
}) => {
  await beginDiary(page, platform)
  const concreters = part(page, 'Concreter')
  const start = concreters.getByRole('button', { name: 'Get Started' })
  await expect(page.locator('.hinting')).toBeVisible()
  // Lets the hint play until the button beneath has been uncovered, so that its place can be
  // measured.
  await page.waitForTimeout(1500)
  const uncovered = concreters.getByRole('button', { name: 'Not worked' })
  const { x, y, width, height } = (await uncovered.boundingBox())!
  // A raw click at the middle of the button, which does not wait for it to hold still as a
  // locator's click would. It has to end the hint without marking the crew as not worked.
  await page.mouse.click(x + width / 2, y + height / 2)
  await expect(page.locator('.hinting')).toHaveCount(0)
  // Still the full crew: three workers at 8:00 hours make 24:00.
  await expect(concreters).toContainText('24:00 H')

  await start.click()
  await toTimes(page)
  // A locator searches anew at each use, so this one also serves after the reload.
  const end = page.getByRole('region').first().getByLabel('End time')
  await end.fill('14:00')
  // Gives the page time to keep the entry, as nothing visible tells when that is done. The later
  // waits before a reload serve the same end.
  await page.waitForTimeout(1000)
  await page.reload()
  await expect(end).toHaveValue('14:00')
  await toAllowances(page)
  await page.getByText('Meal allowance').click()
  await sheet(page).getByText('Select All').click()
  await button(page, 'Save').click()
  await expect(page.getByText('3 workers applied')).toBeVisible()
  await page.waitForTimeout(1000)
  await page.reload()
  await expect(page.getByText('3 workers applied')).toBeVisible()

  await toDiary(page)
  await button(page, 'Add Note').click()
  await page.getByLabel('Note', { exact: true }).fill('Crane is late')
  await page.waitForTimeout(1000)
  await page.reload()
  await expect(page.getByLabel('Note', { exact: true })).toHaveValue('Crane is late')
  await page.getByLabel('Note', { exact: true }).fill('Crane came at ten')
  // They look something up in another tab.
  const other = await page.context().newPage()
  await other.goto('/#/siteDiary')
  await expect(other.getByText('Saved', { exact: true })).toBeVisible()
  // Sent by hand, so that the page does what it does when its tab is left or returned to. The note
  // being typed must survive that while the other tab has the same draft.
  await page.evaluate(() => document.dispatchEvent(new Event('visibilitychange')))
  await page.waitForTimeout(1000)
  await other.close()
  await button(page, 'Save').click()
  await expect(page.getByTestId('note-item')).toHaveText(/Crane came at ten/)

  // A connection that only seems to be one keeps nobody from their draft.
  platform.fail({ operation: 'getSiteDiaryDateList', delay: 600_000 })
  platform.fail({ operation: 'getSiteDiaryList', delay: 600_000 })
  await page.getByTestId('appBar-goBack').click()
  await expect(page.getByText('Saved', { exact: true })).toBeVisible({ timeout: 15_000 })
  platform.recover()
})

test.describe('in Denver', () => {
  test.use({ timezoneId: 'America/Denver' })

  test('five workers get one time at once, and the day its share of the work', async ({ page, platform }) => {
    const { orders } = work(platform)
    // Sets the total that a percentage refers to. The rest of the output is copied along, and it
    // happens before the page loads the order.
    orders.change(ORDER, { output: { ...orders.need(ORDER).output!, expectedAmount: 250 } })
    await beginDiary(page, platform)
    await part(page, 'Concreter').getByRole('button', { name: 'Get Started' }).click()
    // Two more workers join the three who are in the crew from the start.
    await addWorker(page, 'Bao Tran')
    await addWorker(page, 'Dana Kovac')
    await toTimes(page)
    await goOn(page, 'Select All', /bulkSelect/)
    await expect(page.getByText('5 Selected')).toBeVisible()
    await goOn(page, 'Next', /bulkApply/)
    const all = part(page, 'Bulk')
    await all.getByLabel('End time').fill('16:30')
    // Five workers at 9:00 hours each.
    await expect(all).toContainText('45:00 H')
    await goOn(page, 'Apply to Selected (5)', /times$/)
    // Counted anew at each check: five at first, then four when Dana's total turns into 9:30.
    const totals = page.getByRole('region').getByText('9:00 H')
    await expect(totals).toHaveCount(5)
    await part(page, 'Dana Kovac').getByLabel('End time').fill('17:00')
    await expect(part(page, 'Dana Kovac')).toContainText('9:30 H')
    await expect(totals).toHaveCount(4)
    await toAllowances(page)
    await toDiary(page)
    // Four times 9:00 and once 9:30.
    await expect(part(page, 'Concreter')).toContainText('45:30 H')

    const quantities = page.locator('section').filter({ hasText: 'Work Completed' })
    await quantities.getByRole('button', { name: 'Edit' }).click()
    await page.locator('ion-segment-button', { hasText: '%' }).click()
    await expect(page.getByText('Add percentage for today')).toBeVisible()
    await page.getByLabel('Quantity').fill('33')
    await page.getByLabel('Comment').fill('The first pour')
    // The wait begins before the tap that opens the picker and is only awaited afterwards.
    const chooser = page.waitForEvent('filechooser')
    await page.locator('.image-input-component-icons button').last().click()
    await (await chooser).setFiles('docs/my-day.png')
    await expect(page.locator('.image-strip img')).toBeVisible()
    await button(page, 'Save').click()
    // 33 percent of 250 is 82.5, which is shown rounded up.
    await expect(quantities).toContainText('Qtys reported today: 83 m³')
    await expect(page.getByLabel('Quantity')).toHaveCount(0)

    await quantities.getByRole('button', { name: 'Edit' }).click()
    // The form opens again with the amount, not with the 33 that was typed as a percentage.
    await expect(page.getByLabel('Quantity')).toHaveValue('83')
    // On a small phone the form is longer than the page.
    await page.setViewportSize({ width: 360, height: 560 })
    await page.getByLabel('Quantity').click()
    // Tapping the field has to bring it into view; up to a tenth of it may be cut off.
    await expect(page.getByLabel('Quantity')).toBeInViewport({ ratio: 0.9 })
    await expect(page.getByLabel('Comment')).toHaveValue('The first pour')
    // The picture now comes from the storage, so it was uploaded and is not just a local preview.
    await expect(page.locator('.image-strip img')).toHaveAttribute('src', /storage/)
  })
})
