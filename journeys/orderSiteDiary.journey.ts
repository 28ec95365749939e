/*
 * Follows the site diary from its list: changing and signing one that was handed in, a list that
 * cannot be loaded, and the way to the newer diary. The long first test alternates between the
 * page and the stores, with the office or somebody else interfering at set moments. Its order
 * matters, because each interference is aimed at one step between opening the diary and the final
 * confirmation.
 */
import type { Page } from '@playwright/test'
import { expect, test } from './app'
import { drawSignature } from './drawSignature'
import { signIn } from './signIn'

const harbour = { tenantId: 'harbour' }
const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true })

/** The diary signed yesterday or the day before, with nothing in it that the office has approved. */
const SUBMITTED = 80002

/** As soon as the page before has slid out. */
async function goBack(page: Page) {
  // While one page slides over another there are two arrows, and a click would fail on the double
  // match.
  const arrow = page.getByTestId('appBar-goBack')
  await expect(arrow).toHaveCount(1)
  await arrow.click()
}

/**
 * Runs through to the last confirmation. The first test repeats these steps one by one where
 * something has to happen between "Approve" and "OK".
 */
async function sign(page: Page) {
  await button(page, 'Get It Re-signed').click()
  await drawSignature(page, 0)
  await button(page, 'Approve').click()
  await button(page, 'OK').click()
}

test('a diary that was handed in is changed and signed anew, and keeps what nobody touched', async ({
  page,
  platform,
}) => {
  const { diaries, timesheets, materialTransactions } = platform.world.of('harbour')
  const ofDiary = ({ siteDiaryId }: { siteDiaryId: number | null }) => siteDiaryId === SUBMITTED
  const [own] = timesheets.where(ofDiary)
  // Kept from before any change, to be compared with the notes after the signing.
  const notes = diaries.need(SUBMITTED).notes.map(({ description, attachment }) => [description, attachment])
  const { date } = diaries.need(SUBMITTED)

  // The office has approved the hours: to be read only.
  await signIn(page, 'sam', { ...harbour, path: '/#/siteDiary' })
  const submitted = page.getByTestId('site-diary-card').filter({ hasText: 'Submitted' })
  // Runs the whole block again until the card is found. Each failed round goes one step back and
  // throws on purpose, as the day of the diary is not fixed.
  await expect(async () => {
    await expect(page.locator('.site-diary-entries')).toBeVisible()
    if (await submitted.isVisible()) return
    await button(page, 'goBack').last().click()
    throw new Error('It lies further back')
  }).toPass()
  // Approved after the list was loaded, so opening the diary has to notice it.
  timesheets.change(own!.id, { isApproved: true })
  await submitted.click()
  await expect(page.getByTestId('warning-approved-timesheets')).toBeVisible()
  await expect(button(page, 'Get It Re-signed')).toHaveCount(0)
  await goBack(page)

  timesheets.change(own!.id, { isApproved: false })
  await submitted.click()
  // Removing an item gives the diary an unsaved change, which leaving must ask about. "Cancel"
  // stays on the page and keeps it.
  await page.getByTestId('chargeable-item').getByRole('button', { name: 'Remove' }).first().click()
  await goBack(page)
  await expect(page.getByText('Changes you have made so far will not be saved')).toBeVisible()
  await button(page, 'Cancel').click()

  // Somebody has written other work of the worker meanwhile.
  const { id: _id, ...other } = own!
  // A copy with the same times that belongs to no diary, so it clashes with the worker's hours in
  // this one.
  const clash = timesheets.add({ ...other, siteDiaryId: null, allocationId: null })
  await sign(page)
  await page
    .locator('ion-modal')
    .filter({ hasText: 'Conflicting timesheet times' })
    .getByRole('button', { name: 'OK' })
    .click()
  await expect(page.getByTestId('warning-overlapping-timesheets')).toBeVisible()
  await expect(button(page, 'Get It Re-signed')).toHaveAttribute('aria-disabled', 'true')
  // The refused signing saved nothing: the removed material is still in the store.
  expect(materialTransactions.where(ofDiary)).not.toEqual([])

  timesheets.remove(clash.id)
  await goBack(page)
  // Leaving throws the removal away, so it has to be made again below.
  await button(page, 'Leave').click()
  await submitted.click()
  await page.getByTestId('chargeable-item').getByRole('button', { name: 'Remove' }).first().click()
  // The office writes something under the ink: it is read before it is signed, by everybody who signs.
  await button(page, 'Get It Re-signed').click()
  await drawSignature(page, 0)
  await button(page, 'Approve').click()
  await expect(page.getByText('Confirm Submission')).toBeVisible()
  const gate = { id: 1, description: 'Gate is open', attachment: null }
  // The note arrives after the ink and before "OK". The focus event makes the page read the diary
  // again, as when somebody returns to the window.
  diaries.change(SUBMITTED, { notes: [...diaries.need(SUBMITTED).notes, gate] })
  await page.evaluate(() => window.dispatchEvent(new Event('focus')))
  await expect(page.getByText('Gate is open')).toBeVisible()
  await button(page, 'OK').click()
  await page
    .locator('ion-modal')
    .filter({ hasText: 'Changed meanwhile' })
    .getByRole('button', { name: 'OK' })
    .click()
  // The old ink does not cover the new note, so approving needs a fresh signature.
  await expect(button(page, 'Approve')).toHaveAttribute('aria-disabled', 'true')
  await drawSignature(page, 0)
  await button(page, 'Approve').click()
  await button(page, 'OK').click()
  await expect(page.getByText('Site diary updated')).toBeVisible()
  // Searched by date and not by id, since signing anew must change the diary and not add a second
  // one for that day.
  const signed = diaries.where((diary) => diary.date === date)
  expect(signed.map(({ id }) => id)).toEqual([SUBMITTED])
  expect(signed[0]!.notes.map(({ description, attachment }) => [description, attachment])).toEqual([
    ...notes,
    ['Gate is open', null],
  ])
  expect(materialTransactions.where(ofDiary)).toEqual([])
  // The hours were not touched, so the timesheet keeps its id and its entries.
  expect(timesheets.where(ofDiary).map(({ id, entries }) => [id, entries])).toEqual([[own!.id, own!.entries]])
})

test('no diary is begun anew for an order while nobody knows which orders have one', async ({
  page,
  platform,
}) => {
  const world = platform.world.of('harbour')
  // Puts the diary on today, so that offering to begin one would be wrong as soon as the list is
  // known.
  world.diaries.change(SUBMITTED, { date: world.today() })
  platform.fail({ operation: 'getSiteDiaryList', status: 503 })
  await signIn(page, 'sam', { ...harbour, path: '/#/siteDiary' })
  await button(page, 'OK').click()
  await expect(button(page, 'Retry')).toBeVisible()
  // Checked after "Retry" is there, when the page has settled on the failure. Absence on a page
  // still loading would prove nothing.
  await expect(page.getByText('Get Started')).toHaveCount(0)
  platform.recover()
  await button(page, 'Retry').click()
  await expect(page.getByTestId('site-diary-card').filter({ hasText: 'Submitted' })).toBeVisible()
})

test('the list and its calendar open the newer diary where the tenant has it', async ({ page, platform }) => {
  await signIn(page, 'sam', { tenantId: 'ridgeline', path: '/#/siteDiary' })
  // The name of this button ends in a year, whatever the day.
  const calendar = page.getByRole('button', { name: /\d{4}$/ })
  await expect(calendar).toBeVisible()
  // Moves away from the current day first, so that picking today in the calendar really changes
  // something.
  await button(page, 'goBack').last().click()
  await calendar.click()
  const today = platform.world.of('ridgeline').now().toFormat('d LLLL yyyy')
  // The calendar also shows days of the neighbouring months; these are left out.
  await page.locator(`.calendar-cell:not(.other-month)[aria-label="${today}"]`).click()
  await page.getByText('Add Entry').first().click()
  await expect(page).toHaveURL(/#\/siteDiary-next\//)
  await expect(page.getByText('Site Diary Overview')).toBeVisible()
})
