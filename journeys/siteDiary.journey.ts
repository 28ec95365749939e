/*
 * Follows a supervisor through a site diary: filling its sections, signing and deleting it, and
 * writing the crew's timesheets. The tests work on both ends, with the page for what the user does
 * and `work(platform)` for what the server holds, also to slip in changes by somebody else while a
 * form is open. `openDiary` goes straight to today's diary of an order and `diaryOf` reads the
 * same one from the platform. Reads of the platform don't wait, so each comes after an expectation
 * on the page that shows the request is done.
 */
import type { Page } from '@playwright/test'
import type { RunningPlatform } from '../local-platform/index'
import { encodeGlobalId } from '../src/util/globalId'
import { expect, test } from './app'
import { drawSignature } from './drawSignature'
import { pictureFile } from './pictureFile'
import { signIn } from './signIn'
import { allocations as dayOf, setClock, work } from './workday'

/**
 * The user id of the supervisor who signs in here; it picks the allocation to change and is
 * expected again in the submission.
 */
const SAM = 12

/**
 * Exact, because "Notes" would otherwise also match "Add: Notes".
 */
const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true })
/**
 * The topmost open form. Dialogs are left out, so this still means the form when a dialog lies
 * over it.
 */
const sheet = (page: Page) => page.locator('ion-modal.show-modal:not(.dialog)').last()
const field = (page: Page, name: string) => sheet(page).getByLabel(name, { exact: true })
/**
 * Without `last()`: two open dialogs at once would make an action on this fail.
 */
const dialog = (page: Page) => page.locator('ion-modal.dialog.show-modal')

/** The order that keeps most people busy; its diaries ask questions. */
const bridge = (platform: RunningPlatform) =>
  work(platform).orders.find(({ name }) => name.startsWith('Bridge deck'))!

/**
 * Looks the diary up anew at each call, so changes are seen. The `!` is for the type only: without
 * a diary the result is undefined, which the test that deletes one expects.
 */
const diaryOf = (platform: RunningPlatform, order = bridge(platform)) => {
  const date = work(platform).now().toISODate()!
  return work(platform).diaries.find((diary) => diary.orderId === order.id && diary.date === date)!
}

async function openDiary(page: Page, platform: RunningPlatform, order = bridge(platform)) {
  const date = work(platform).now().toISODate()
  // The id joins the order's global id and the date with `_`. It is encoded so that characters
  // such as `=` or `/` don't disturb the path.
  const id = encodeURIComponent(`${encodeGlobalId('Order', order.id)}_${date}`)
  await signIn(page, 'sam', { tenantId: 'ridgeline', path: `/#/siteDiary-next/${id}` })
  await expect(page.getByText('Work Total')).toBeVisible()
}

async function choosePhoto(page: Page, open: string) {
  await sheet(page).getByRole('button', { name: open }).click()
  // The wait begins before the tap and is awaited after it; started later, it could miss the
  // event.
  const chooser = page.waitForEvent('filechooser')
  await page.getByText('Choose from photos').click()
  await (await chooser).setFiles('docs/my-day.png')
}

test('each section of a diary is saved by itself and comes back from the server', async ({
  page,
  platform,
  browser,
  contextOptions,
}) => {
  await openDiary(page, platform)
  // A section has a button with its plain name once something is saved in it, so the button shows
  // that the save worked.
  const section = (name: string) => button(page, name)
  const save = () => sheet(page).getByRole('button', { name: 'Save', exact: true }).click()

  // The connection drops while a note is written: all that was typed is still there.
  await button(page, '+ Add Note').click()
  await field(page, 'Note').fill('Pump arrived late')
  await page.context().setOffline(true)
  await save()
  await expect(page.getByText('Notes failed to save. No internet connection.')).toBeVisible()
  await page.context().setOffline(false)
  await choosePhoto(page, 'Upload Image')
  // One tap uses up both failures, because the app tries a second time by itself. With `times: 1`
  // that second try would succeed and no message would appear.
  platform.fail({ operation: 'saveSiteDiary', status: 500, times: 2 })
  await save()
  await expect(page.getByText('Notes failed to save')).toBeVisible()
  await expect(field(page, 'Note')).toHaveValue('Pump arrived late')
  await expect(sheet(page).locator('.removable-image img')).toBeVisible()
  // Neither failed attempt has left anything on the server.
  expect(diaryOf(platform).notes).toEqual([])
  await save()
  await expect(section('Notes')).toBeVisible()

  await button(page, '+ Add Chargeable Item').click()
  await sheet(page).getByText('Concrete N32').click()
  await field(page, 'Quantity').fill('2.5')
  await field(page, 'Upload Docket').setInputFiles(pictureFile('docket.png'))
  await field(page, 'Number').fill('RC-1')
  await save()
  await expect(section('Chargeable Items')).toBeVisible()

  // Two activities one after the other: one in its unit, one in percent of its budget.
  await button(page, '+ Add Progress').click()
  await sheet(page).getByText('Concrete pour').click()
  await sheet(page).getByText('Formwork').click()
  await button(page, 'Next').click()
  await field(page, 'Quantity').fill('9.5')
  await field(page, 'Comments').fill('Up to pier 3')
  // Saving the first activity does not close the sheet but leads on to the second.
  await save()
  await expect(sheet(page).getByRole('heading', { name: 'Formwork' })).toBeVisible()
  await sheet(page).locator('ion-segment-button').last().click()
  await expect(sheet(page).getByText('Quantity (%)')).toBeVisible()
  await field(page, 'Quantity').fill('10')
  // 10% of the budget of 420 m² is 42. Together with the 142 from before that makes 184, and 184 /
  // 420 is 43.8%.
  await expect(sheet(page).getByText('Total to date: 43.8% (184/420 m²)')).toBeVisible()
  await save()
  await expect(section('Progress')).toBeVisible()

  await button(page, 'Edit: Additional Questions').click()
  await sheet(page).getByRole('radio', { name: 'No' }).click()
  await sheet(page).getByRole('button', { name: 'Submit' }).click()
  await expect(page.getByText('Additional Questions saved')).toBeVisible()
  await expect(page.getByTestId('accordion-alert-icon')).toBeHidden()

  // What was typed as 10 percent is kept as 42, an amount in the activity's unit. The answers are
  // one string, so only a part of it is compared.
  expect(diaryOf(platform)).toMatchObject({
    notes: [{ description: 'Pump arrived late', attachment: expect.any(String) }],
    progress: [
      { amount: 9.5, comment: 'Up to pier 3' },
      { amount: 42, comment: '' },
    ],
    answers: expect.stringContaining('"No"'),
  })

  // Another device knows nothing but what the server has.
  const other = await browser.newPage({ ...contextOptions, baseURL: platform.origin })
  // `browser.newPage` makes a context of its own, with none of the first page's storage, so all
  // that is shown from here on was loaded from the server.
  await openDiary(other, platform)
  for (const name of ['Progress', 'Additional Questions', 'Chargeable Items', 'Notes'])
    await button(other, name).click()
  await expect(other.getByText('9.5 m³')).toBeVisible()
  // The 9.5 of today on top of 71 from earlier days: 80.5 of 180 is 44.7%.
  await expect(other.getByText('80.5 / 180 m³ (44.7%)')).toBeVisible()
  await expect(other.getByText('184 / 420 m² (43.8%)')).toBeVisible()
  await expect(other.getByText('2.5 x $285')).toBeVisible()
  await other.getByText('Pump arrived late').click()
  await expect(sheet(other).locator('.removable-image img')).toHaveJSProperty('complete', true)
  // Another supervisor has deleted the note meanwhile: who wants it back makes a new one, with its picture.
  work(platform).diaries.change(diaryOf(platform).id, { notes: [] })
  // The form still holds the note that the server no longer has, so saving it runs into a conflict
  // instead of writing silently.
  await field(other, 'Note').fill('Pump arrived at noon')
  await sheet(other).getByRole('button', { name: 'Save', exact: true }).click()
  await expect(other.getByText('Somebody else has changed this as well: deleted.')).toBeVisible()
  await button(other, 'Mine').click()
  await expect(sheet(other)).toBeHidden()
  expect(diaryOf(platform).notes).toMatchObject([
    { description: 'Pump arrived at noon', attachment: expect.any(String) },
  ])
  await other.close()

  // Elsewhere the order's one output is counted, and the weather service is silent.
  platform.setFlag('order_progress_tracking', false, 'ridgeline')
  platform.fail({ path: '/weather', status: 500 })
  // Flag and failure are set before this load. The total starts at 71 again, since the 9.5 written
  // as progress is not part of this count.
  await openDiary(page, platform)
  await page.getByText('Total 71 / 180 m³').click()
  await sheet(page).locator('ion-segment-button').last().click()
  await expect(sheet(page).getByText('Quantity (%)')).toBeVisible()
  await field(page, 'Quantity').fill('5')
  await save()
  // 5% of 180 is 9, and 71 + 9 = 80. The platform keeps the 9, as the last expectation shows.
  await expect(page.getByText('Total 80 / 180 m³')).toBeVisible()
  await expect(page.getByText('+5%')).toBeVisible()
  await page.getByText('Select Weather').click()
  // The choice of weather is saved at once; there is no Save to press.
  await sheet(page).getByText('Windy').click()
  await expect(page.getByText('Weather changes saved')).toBeVisible()
  expect(diaryOf(platform)).toMatchObject({ quantity: { amount: 9 }, manualWeather: 'WINDY' })
})

test('a supervisor signs the day with a form that is asked for, and again after a change', async ({
  page,
  platform,
}) => {
  const { allocations, orders, shifts, orderRoles, timesheets } = work(platform)
  // Comes first, because the date, the shift and the timesheets below are all looked up by this
  // clock.
  await setClock(page, platform, '14:00')
  // Sam works on the bridge today, whose crew has handed in its hours.
  const order = bridge(platform)
  const date = work(platform).now().toISODate()!
  // `startAt` is ISO text, so its beginning is the day and a comparison of strings is enough.
  const shift = shifts.find(
    ({ orderRoleId, startAt }) =>
      orderRoles.need(orderRoleId).orderId === order.id && startAt.startsWith(date),
  )!
  const [own] = dayOf(platform, 0, SAM)
  allocations.change(own!.id, { shiftId: shift.id })
  // Takes the order's questions away, which leaves the prestart form as the thing to be filled in
  // before signing.
  orders.change(order.id, { diaryQuestions: null })
  const today = () => timesheets.where((one) => one.orderId === order.id && one.date === date)
  // Marks the hours as handed in, so that the diary finds them and takes them over when it is
  // opened.
  for (const { id } of today()) timesheets.change(id, { completedAt: work(platform).stamp() })

  await signIn(page, 'sam', { tenantId: 'ridgeline' })
  await page.getByTestId('site-diary').click()
  await expect(page.getByText('New Timesheets added!')).toBeVisible()
  await expect(page.getByText('2 Workers')).toBeVisible()
  await expect(page.getByText('3 scheduled Workers do not have a Timesheet.')).toBeVisible()
  // Each of today's timesheets now points to this diary. Both lists are made from the same rows,
  // so they have the same length.
  expect(today().map(({ siteDiaryId }) => siteDiaryId)).toEqual(today().map(() => diaryOf(platform).id))

  await button(page, 'Sign and Submit').click()
  await expect(page.getByText('Daily prestart is required')).toBeVisible()
  await button(page, 'Start').click()
  // Another supervisor writes something while the form is filled in.
  const notes = [{ id: 1, description: 'Wall is 30 cm off', attachment: null }]
  // The place of this change matters: after the page has loaded the diary and before it is
  // submitted, so that the submission rests on an outdated state and is turned down.
  work(platform).diaries.change(diaryOf(platform).id, { notes })
  await page.getByRole('radio', { name: 'Yes' }).click()
  await page.getByRole('button', { name: 'Tap to sign' }).click()
  await drawSignature(page)
  await button(page, 'Submit').click()
  await sheet(page).getByRole('button', { name: 'Skip' }).click()
  await drawSignature(page, 0)
  await sheet(page).getByRole('button', { name: 'Submit' }).click()
  await expect(dialog(page)).toContainText('Somebody else has changed this since you opened it.')
  await dialog(page).getByRole('button', { name: 'OK' }).click()
  // After the dialog the page shows the other supervisor's note, so the next signature covers it.
  // The prestart form is not asked for again.
  await expect(button(page, 'Notes')).toBeVisible()
  await button(page, 'Sign and Submit').click()

  // Typed in capitals to find an address in small letters: the search ignores case.
  await sheet(page).getByPlaceholder('Search Client').fill('VOSS')
  await sheet(page).getByText('harriet.voss@example.org').click()
  await button(page, 'Next').click()
  await drawSignature(page, 0)
  await field(page, 'Client Name').fill('Harriet Voss')
  // With a client chosen, one signature and the name are not enough; the button works only after
  // the second signature.
  await expect(sheet(page).getByRole('button', { name: 'Submit' })).toBeDisabled()
  await drawSignature(page)
  // A refusal loses nothing that was drawn.
  platform.fail({ operation: 'submitSiteDiary', status: 500, times: 2 })
  // Both failures go to this one tap, as with the notes above. The next tap submits without
  // anything being drawn or typed again.
  await sheet(page).getByRole('button', { name: 'Submit' }).click()
  await expect(dialog(page).getByText('unsuccessfully submitted')).toBeVisible()
  await dialog(page).getByRole('button', { name: 'OK' }).click()
  await sheet(page).getByRole('button', { name: 'Submit' }).click()
  await expect(page.getByTestId('site-diary')).toContainText('Submitted')
  // The newest message sent went to the chosen client and nobody else.
  expect(platform.outbox.at(-1)!.to).toEqual(['harriet.voss@example.org'])
  expect(diaryOf(platform)).toMatchObject({
    submission: { userId: SAM },
    client: { name: 'Harriet Voss' },
    weather: expect.any(Array),
  })
  // The weather is stored with the submission, as several entries rather than a single one.
  expect(diaryOf(platform).weather.length).toBeGreaterThan(3)

  await page.getByTestId('site-diary').click()
  await expect(page.getByText('signed by: Sam')).toBeVisible()
  await expect(button(page, 'Sign and Submit')).toBeHidden()
  await button(page, 'Add: Notes').click()
  await field(page, 'Note').fill('Gate left open')
  await sheet(page).getByRole('button', { name: 'Save' }).click()
  await expect(button(page, 'Sign and Submit')).toBeEnabled()
  // A signature counts only for what was signed: the new note has removed the submission, and the
  // diary can be signed again.
  expect(diaryOf(platform).submission).toBeNull()

  // What the office has approved stays.
  const [sheetOfWorker] = today()
  // One approved timesheet is enough to block the deletion of the whole diary.
  timesheets.change(sheetOfWorker!.id, { isApproved: true })
  // The approval was changed behind the page, so the diary is left and opened again to load it.
  await page.getByRole('button', { name: 'back' }).click()
  await page.getByTestId('site-diary').click()
  await button(page, 'Delete').click()
  await expect(dialog(page).getByText('Cannot delete Site Diary')).toBeVisible()
  await dialog(page).getByRole('button', { name: 'OK' }).click()
  timesheets.change(sheetOfWorker!.id, { isApproved: false })
  await page.getByRole('button', { name: 'back' }).click()
  await page.getByTestId('site-diary').click()
  await button(page, 'Delete').click()
  await dialog(page).getByRole('button', { name: 'Confirm' }).click()
  await expect(page.getByText('This Site Diary was deleted')).toBeVisible()
  // `toHaveText` compares the whole text, so no "Submitted" is left beside the title.
  await expect(page.getByTestId('site-diary')).toHaveText('Site Diary')
  expect(diaryOf(platform)).toBeUndefined()
})

test('a crew’s hours wait for the activities that the device lacks', async ({ page, platform }) => {
  const { orders, timesheets } = work(platform)
  const order = orders.find(({ name }) => name.startsWith('Hardstand'))!
  const today = () =>
    timesheets.where(({ orderId, date }) => orderId === order.id && date === work(platform).today())
  // The crew starts with no timesheets, so whatever `today()` finds later was written by this
  // test.
  for (const { id } of today()) timesheets.remove(id)
  // All three fail together; if one of them answered, the page might get its activities after all.
  for (const operation of ['getActivities', 'activityCache', 'activityChanges'])
    platform.fail({ operation, status: 503 })
  await openDiary(page, platform, order)
  await button(page, '+ Add Timesheets').click()
  await expect(page.getByText('Select Activity')).toBeVisible()
  // `isVisible` answers at once instead of waiting, so "Select Activity" has to be on screen
  // before. The loop fits any number of steps.
  while (await button(page, 'Next').isVisible()) await button(page, 'Next').click()
  await button(page, 'Save').click()
  await expect(dialog(page).getByText('An activity is required.')).toBeVisible()
  // The refusal concerns the whole save: no timesheet was written without its activity.
  expect(today()).toEqual([])
  await button(page, 'OK').click()
  platform.recover()
  // The same form is saved again without a reload, so the activities must have been fetched in the
  // meantime.
  await button(page, 'Save').click()
  await expect(dialog(page).getByText('have been saved to your Site Diary')).toBeVisible()
  // Exactly one entry for each timesheet, so the first attempt has left no double.
  expect(today().map(({ entries }) => entries.length)).toEqual(today().map(() => 1))
})

test.describe('with a phone that lives two hours behind the site', () => {
  // Perth is at +08:00 and the site at +10:00. A shift from 07:00 at the site would show as 5:00
  // AM if the page used the phone's zone.
  test.use({ timezoneId: 'Australia/Perth' })

  test('the timesheets of a day and a night shift are written at once, and corrected one by one', async ({
    page,
    platform,
  }) => {
    // Set before `today` is read, because the zone decides which day it is.
    platform.world.timeZone = 'Australia/Brisbane'
    const { orders, shifts, allocations, orderRoles, timesheets, activities } = work(platform)
    const order = orders.find(({ name }) => name.startsWith('Trunk main'))!
    const today = work(platform).today()
    const tomorrow = work(platform).now().plus({ days: 1 }).toISODate()!
    const nameOf = (userId: number | null) => work(platform).nameOf(userId!)
    const crew = allocations.where(({ shiftId }) => {
      const { orderRoleId, startAt } = shifts.need(shiftId)
      return orderRoles.need(orderRoleId).orderId === order.id && startAt.startsWith(today)
    })
    // The offset is written out, so these moments don't depend on the zone of the machine that
    // runs the test.
    const times = { startAt: `${today}T07:00:00+10:00`, endAt: `${today}T15:00:00+10:00` }
    for (const { shiftId } of crew) shifts.change(shiftId, times)
    const atNight = crew.find(({ userId }) => nameOf(userId) === 'Pita Faleolo')!
    const night = { startAt: `${today}T22:00:00+10:00`, endAt: `${tomorrow}T06:00:00+10:00` }
    // One worker gets a copy of the shift with other times. Changing the shared shift instead
    // would move the rest of the crew into the night as well.
    allocations.change(atNight.id, { shiftId: shifts.add({ ...shifts.need(atNight.shiftId), ...night }).id })
    // Gives rows such as name, then activity, start and end. Times are milliseconds, so only the
    // moment counts and not its notation; sorting puts the rows in order of name. Before the first
    // save there may be no diary, hence the `?.`.
    const saved = () =>
      timesheets
        .where(({ siteDiaryId }) => siteDiaryId === diaryOf(platform, order)?.id)
        .map(({ userId, entries }) => [
          nameOf(userId),
          ...entries.map(({ activityId, startAt, endAt }) => [
            activities.need(activityId).name,
            ...[startAt, endAt].map((time) => Date.parse(time!)),
          ]),
        ])
        .sort()
    const pipes = ({ startAt, endAt }: typeof times) => [
      'Pipe laying',
      Date.parse(startAt),
      Date.parse(endAt),
    ]

    await openDiary(page, platform, order)
    await button(page, '+ Add Timesheets').click()
    // Day and night shift are two steps of one form.
    await expect(page.getByText('1 of 2')).toBeVisible()
    // Three workers of the day shift with 8 hours each. With one exchanged and the night worker
    // added it is four times 8, the 32:00 further down.
    await expect(page.getByText('24:00hrs')).toBeVisible()
    await page.getByText('Bao Tran').click()
    await button(page, 'Remove Worker').click()
    await button(page, '+ Add Worker').click()
    await sheet(page).getByText('Show Other Workers').click()
    await sheet(page).getByText('Callum Reid').click()
    await sheet(page).getByText('Pipe layer').click()
    await expect(page.getByText('Callum Reid')).toBeVisible()
    await button(page, 'Next').click()
    await expect(page.getByText('Pita Faleolo')).toBeVisible()
    // The night shift in the site's time, across midnight. In the phone's zone it would read 8:00
    // PM - 4:00 AM.
    await expect(page.getByText('10:00 PM - 6:00 AM', { exact: true })).toBeVisible()
    await button(page, 'Save').click()
    await expect(dialog(page).getByText('4 Timesheets have been saved to your Site Diary')).toBeVisible()
    await expect(page.getByText('4 Workers')).toBeVisible()
    await expect(page.getByText('32:00hrs')).toBeVisible()
    // In order of name, as `saved` sorts its rows.
    const asWritten = [
      ['Aroha Ngata', pipes(times)],
      ['Callum Reid', pipes(times)],
      ['Pita Faleolo', pipes(night)],
      ['Sam Okafor', pipes(times)],
    ]
    expect(saved()).toEqual(asWritten)

    // Whoever leaves a timesheet unsaved leaves it as it was.
    await page.getByText('4 Workers').click()
    const timesheet = () => page.locator('.timesheet-card').first()
    // "Apply" only puts the new time into the open timesheet; nothing is stored before "Save".
    // That is why the loop below can leave and lose it.
    const endAt = async (hour: string) => {
      await timesheet().click()
      await page.getByText('Pipe laying').click()
      await sheet(page).getByText('End Time').click()
      for (const key of [hour, 'PM', 'Done']) await button(page, key).click()
      await button(page, 'Apply').click()
      await expect(page.getByText(`7:00 AM - ${hour}:00 PM`).last()).toBeVisible()
    }
    // Both ways out, the page's own button and the browser's history, must ask before the change
    // is dropped.
    for (const goBack of [() => button(page, 'Back').click(), () => page.goBack()]) {
      await endAt('5')
      await goBack()
      await dialog(page).getByRole('button', { name: 'Leave' }).click()
      await expect(timesheet()).toContainText('7:00 AM - 3:00 PM')
    }
    // A different hour from the one just dropped, so a leftover of those attempts would be
    // noticed.
    await endAt('4')
    await button(page, 'Save').click()
    await expect(timesheet()).toContainText('7:00 AM - 4:00 PM')
    const longer = { ...times, endAt: `${today}T16:00:00+10:00` }
    // Only the first row has changed; the other three are still as they were written.
    expect(saved()).toEqual([['Aroha Ngata', pipes(longer)], ...asWritten.slice(1)])

    // Taken out, it is still there to be put in again.
    await timesheet().click()
    await button(page, 'Remove').click()
    await dialog(page).getByRole('button', { name: 'Confirm' }).click()
    await expect(timesheet()).toBeVisible()
    await expect(page.getByText('Aroha Ngata')).toBeHidden()
    // The timesheet no longer belongs to the diary, but it is not gone: put in again below, it
    // still ends at 4:00 PM, the corrected time and not that of the shift.
    expect(saved()).toEqual(asWritten.slice(1))
    await page.getByTestId('shiftsFabButton').click()
    await sheet(page).getByText('Aroha Ngata').click()
    await expect(page.getByText('New Timesheets added!')).toBeVisible()
    await expect(timesheet()).toContainText('7:00 AM - 4:00 PM')
    expect(saved()).toHaveLength(4)
  })
})
