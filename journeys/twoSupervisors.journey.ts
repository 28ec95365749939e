/*
 * Lets two supervisors, or one with two devices, work on the same site diary and checks that
 * nobody overwrites or doubles what the other has done. `prepare` and `prepareCrew` shape the
 * platform's data before the diary is opened. Each page then holds its own, possibly outdated
 * view, and the order of saves decides which of them is refused. `diaryOf` and `written` read the
 * platform afresh on each call and so serve for comparisons before and after a step.
 */
import type { Page } from '@playwright/test'
import type { RunningPlatform } from '../local-platform/index'
import { encodeGlobalId } from '../src/util/globalId'
import { expect, test } from './app'
import { drawSignature } from './drawSignature'
import { signIn } from './signIn'
import { allocations as allocationsOf, work } from './workday'

const NOAH = 13

const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true })
/**
 * Sheets can lie on top of each other; the last one is taken as the current one.
 */
const sheet = (page: Page) => page.locator('ion-modal.show-modal:not(.dialog)').last()
const dialog = (page: Page) => page.locator('ion-modal.dialog.show-modal').last()
const bridge = (platform: RunningPlatform) =>
  work(platform).orders.find(({ name }) => name.startsWith('Bridge deck'))!
const diaryOf = (platform: RunningPlatform) =>
  work(platform).diaries.find(
    ({ orderId, date }) => orderId === bridge(platform).id && date === work(platform).today(),
  )!

async function openDiary(page: Page, platform: RunningPlatform, person: string) {
  // The address names a diary by order and day: the encoded order id, an underscore and the date.
  // It is escaped because it has to stay a single path segment.
  const id = encodeURIComponent(`${encodeGlobalId('Order', bridge(platform).id)}_${work(platform).today()}`)
  await signIn(page, person, { tenantId: 'ridgeline', path: `/#/siteDiary-next/${id}` })
  // The diary has loaded once this is visible, and callers may use its buttons straight away.
  await expect(page.getByText('Work Total')).toBeVisible()
}

/** Noah supervises the bridge as well; its diary asks nothing, and nobody’s hours are missing in it. */
function prepare(platform: RunningPlatform) {
  const { projects, orders, timesheets, allocations } = work(platform)
  const { id, projectId } = bridge(platform)
  const { supervisorIds } = projects.need(projectId!)
  // Added to the list, so that whoever supervises the project already, such as Sam, keeps access.
  projects.change(projectId!, { supervisorIds: [...supervisorIds, NOAH] })
  orders.change(id, { diaryQuestions: null })
  // He has no shift there, whose forms would be asked for.
  for (const own of allocationsOf(platform, 0, NOAH)) allocations.remove(own.id)
  for (const one of timesheets.where(
    ({ orderId, date }) => orderId === id && date === work(platform).today(),
  ))
    timesheets.change(one.id, { completedAt: work(platform).stamp() })
}

test('two supervisors at one diary see what the other one does before they write, sign or delete', async ({
  page: sam,
  platform,
  browser,
  contextOptions,
}) => {
  prepare(platform)
  const noah = await browser.newPage({ ...contextOptions, baseURL: platform.origin })
  await openDiary(sam, platform, 'sam')
  await openDiary(noah, platform, 'noah')
  // Only the page is created here. It opens the diary much later, between Noah's note and Sam's
  // signature.
  const tablet = await browser.newPage({ ...contextOptions, baseURL: platform.origin })

  // Both have poured the same 12 m³.
  for (const page of [sam, noah]) {
    await button(page, '+ Add Progress').click()
    await sheet(page).getByText('Concrete pour').click()
    await button(page, 'Next').click()
    const amount = sheet(page).getByLabel('Quantity', { exact: true })
    const { x, y, height } = (await amount.boundingBox())!
    // Taps just inside the left edge at half the height: a field at y = 100 that is 40 high is
    // touched at y = 120.
    await page.touchscreen.tap(x + 2, y + height / 2)
    await page.waitForTimeout(300)
    // Keys go to whatever has the focus, hence the pause before and the check of the value after.
    await page.keyboard.type('12')
    await expect(amount).toHaveValue('12')
  }
  await button(sam, 'Save').click()
  await expect(sam.getByText('Progress updated')).toBeVisible()
  await button(noah, 'Save').click()
  await expect(dialog(noah)).toContainText('Concrete pour 12 m³')
  // The sheet beneath the dialog has a "Cancel" as well, so the last one is meant.
  await button(noah, 'Cancel').last().click()
  // Sam's 12 m³ are there once; Noah's attempt has added nothing.
  expect(diaryOf(platform).progress).toHaveLength(1)
  await sheet(noah).getByRole('button', { name: 'Cancel' }).click()
  // Giving up the sheet with its unsaved amount has to be confirmed.
  await dialog(noah).getByRole('button', { name: 'Confirm' }).click()
  await expect(sheet(noah)).toBeHidden()

  // While Sam collects the signatures, Noah writes something that nobody of them has seen.
  const sign = async (page: Page) => {
    // Ends with the sheet filled and "Submit" not yet pressed, which leaves room for the other
    // supervisor to write something in between.
    await button(page, 'Sign and Submit').click()
    await sheet(page).getByRole('button', { name: 'Skip' }).click()
    await drawSignature(page, 0)
    await sheet(page).getByLabel('Client Name').fill('Harriet Voss')
    await drawSignature(page)
  }
  await sign(sam)
  await button(noah, '+ Add Note').click()
  await sheet(noah).getByLabel('Note', { exact: true }).fill('Wall is 30 cm off')
  await button(noah, 'Save').click()
  await expect(sheet(noah)).toBeHidden()
  await sheet(sam).getByRole('button', { name: 'Submit' }).click()
  await expect(dialog(sam)).toContainText('Somebody else has changed this since you opened it.')
  // The signature would have covered a note that Sam never saw, so nothing may be submitted.
  expect(diaryOf(platform).submission).toBeNull()
  await button(sam, 'OK').click()
  await expect(sheet(sam)).toBeHidden()
  // Sam's page now shows the note, and the second attempt to sign can go through.
  await button(sam, 'Notes').click()
  await expect(sam.getByText('Wall is 30 cm off')).toBeVisible()
  // Opened after the note and before the signature, so the signature is the one thing this page
  // doesn't know.
  await openDiary(tablet, platform, 'noah')
  await sign(sam)
  await sheet(sam).getByRole('button', { name: 'Submit' }).click()
  await expect(sam.getByText('Your Site Diary was successfully submitted')).toBeVisible()

  // Noah’s pages are older than that.
  const signed = diaryOf(platform)
  // The page was loaded with an unsigned diary, yet the question speaks of an approved one. It is
  // closed without an answer, so nothing is deleted.
  await button(tablet, 'Delete').click()
  await expect(dialog(tablet)).toContainText('Delete this Approved Site Diary?')
  await tablet.close()
  await sign(noah)
  await sheet(noah).getByRole('button', { name: 'Submit' }).click()
  await expect(dialog(noah)).toContainText('signed meanwhile: Sam Okafor, Harriet Voss')
  // Noah's late signature must leave the signed diary exactly as it was.
  expect(diaryOf(platform)).toEqual(signed)
  await button(noah, 'OK').click()
  await expect(noah.getByText('signed by: Sam Okafor')).toBeVisible()
  await noah.close()
})

/** The crew of the bridge of today has written nothing yet. */
function prepareCrew(platform: RunningPlatform) {
  // Still needed for its other changes, although the timesheets that it completes are removed
  // right below.
  prepare(platform)
  const { timesheets, allocations } = work(platform)
  const today = work(platform).today()
  for (const one of timesheets.where(
    ({ orderId, date }) => orderId === bridge(platform).id && date === today,
  )) {
    // A timesheet with an allocation belongs to a shift. Its check-in and check-out are cleared
    // too, or the shift would still look worked.
    if (one.allocationId) allocations.change(one.allocationId, { checkIn: null, checkOut: null })
    timesheets.remove(one.id)
  }
}

/**
 * Sorted, so that two readings can be compared whatever their order. Names aren't made unique: a
 * worker written down twice appears twice and breaks the comparison.
 */
const written = (platform: RunningPlatform) =>
  work(platform)
    .timesheets.where(({ siteDiaryId }) => siteDiaryId === diaryOf(platform).id)
    .map(({ userId }) => work(platform).nameOf(userId))
    .sort()

/** Both supervisors are about to write the hours of the whole crew. */
async function openCrew(pages: readonly (readonly [Page, string])[], platform: RunningPlatform) {
  // Runs once, before any page opens the diary, so both start from the same empty crew.
  prepareCrew(platform)
  for (const [page, person] of pages) {
    await openDiary(page, platform, person)
    await button(page, '+ Add Timesheets').click()
    await expect(page.getByText('Lucy Amari')).toBeVisible()
  }
}
const save = async (page: Page) => {
  // The number of steps before "Save" isn't fixed. `isVisible` answers at once without waiting, so
  // the loop ends when there is no "Next".
  while (await button(page, 'Next').isVisible()) await button(page, 'Next').click()
  await button(page, 'Save').click()
}

test('a crew that two supervisors write down has its hours once, also who was not scheduled', async ({
  page: sam,
  platform,
  browser,
  contextOptions,
}) => {
  const noah = await browser.newPage({ ...contextOptions, baseURL: platform.origin })
  const pages = [
    [sam, 'sam'],
    [noah, 'noah'],
  ] as const
  await openCrew(pages, platform)
  // Both add the same unscheduled worker before either saves. There is no shift by which the two
  // entries could be matched.
  for (const [page] of pages) {
    await button(page, '+ Add Worker').click()
    await sheet(page).getByText('Callum Reid').click()
    await sheet(page).getByText('Concreter').first().click()
    await expect(page.getByText('Callum Reid')).toBeVisible()
  }
  await save(sam)
  await expect(sam.getByText(/have been saved to your/)).toBeVisible()
  const crew = written(platform)
  expect(crew).toContain('Callum Reid')
  // The look at what the other one has done is lost: nothing is written.
  platform.fail({ operation: 'getSupervisorSiteDiary', noAnswer: 'unsent' })
  await save(noah)
  await expect(dialog(noah)).toContainText('Nothing was saved')
  platform.recover()
  await button(noah, 'OK').click()
  // With the connection restored the look succeeds, and the dialog now names who has been written
  // down already.
  await save(noah)
  await expect(dialog(noah)).toContainText('Callum Reid')
  await button(noah, 'OK').click()
  await expect(noah.getByText('No Workers Selected')).toBeVisible()
  // Neither the failed save nor the repeated one has changed the crew.
  expect(written(platform)).toEqual(crew)
  await noah.close()
})

// The second row signs in as Sam on both devices, so the check can't rely on the two users being
// different.
for (const [name, other] of [
  ['somebody else', 'noah'],
  ['they themselves by another device', 'sam'],
] as const)
  test(`who saves the hours of a crew at the same moment as ${name} is told`, async ({
    page: sam,
    platform,
    browser,
    contextOptions,
  }) => {
    const second = await browser.newPage({ ...contextOptions, baseURL: platform.origin })
    await openCrew(
      [
        [sam, 'sam'],
        [second, other],
      ],
      platform,
    )
    // Holds back one save by six seconds. It is meant for Sam's, so that the second device's save
    // overtakes it.
    platform.fail({ operation: 'saveSiteDiary', delay: 6000, times: 1 })
    const isOnItsWay = sam.waitForRequest((request) => !!request.postData()?.includes('addTimesheets'))
    await save(sam)
    // Sam's request has to be under way first; otherwise the delay could fall on the other
    // device's save.
    await isOnItsWay
    await save(second)
    await expect(second.getByText(/have been saved to your/)).toBeVisible()
    await expect(dialog(sam)).toContainText('Two timesheets for the same hours')
    await expect(dialog(sam)).toContainText('Lucy Amari')
    await second.close()
  })
