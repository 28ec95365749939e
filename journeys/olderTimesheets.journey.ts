/*
 * Drives the older timesheet pages in a browser against a simulated platform, then compares what
 * the page shows with what the platform's stores hold. A test plays the office or another user by
 * changing those stores directly, before or in the middle of a journey. Failures set with
 * `platform.fail` last until `platform.recover`, or until their `times` are used up.
 * `newTimesheets` has to be called after seeding and before the first timesheet is written, since
 * it tells new records from old ones by position. After a change of page the tests mostly wait
 * with `arrive` before they touch the next one.
 */
import type { Page } from '@playwright/test'
import type { RunningPlatform } from '../local-platform/index'
import { builtAppFolder, expect, test } from './app'
import { stored } from './deviceStorage'
import { drawSignature } from './drawSignature'
import { filesFromTheDevice } from './ownFiles'
import { signIn } from './signIn'

const SAM = 21
const OLIVE = 22
const BEN = 23

/**
 * Seeding and checking both go through this one tenant, so a sign-in has to end up in harbour for
 * the two to meet.
 */
const work = (platform: RunningPlatform) => platform.world.of('harbour')
/**
 * A string has to match the whole name, so "Add" does not hit "Add Timesheet". The click fails
 * when two buttons match, which can happen while two pages are in the document at once.
 */
const tap = (page: Page, name: string | RegExp) => page.getByRole('button', { name, exact: true }).click()
const dialog = (page: Page) => page.getByTestId('store-dialog')
/**
 * Looks inside the store dialog only, so an equal word on the page beneath is not hit. The name is
 * given where the dialog offers another choice, such as "Leave".
 */
const confirm = (page: Page, name = 'OK') => dialog(page).getByText(name, { exact: true }).click()
const field = (page: Page, name: string) => page.getByRole('textbox', { name, exact: true })
const section = (page: Page, title: string) => page.getByRole('region', { name: `accordion-${title}` })

/** This page is there, and the one that was left has slid out. */
const arrive = (page: Page, title: string | RegExp) =>
  expect(page.locator('.screen-title')).toHaveText([title])

/** Picks from the list that a field opens. */
async function pick(page: Page, label: string, choice: string) {
  // The label matches as a part of the name here, so several buttons may fit and the first is
  // taken.
  await page.getByRole('button', { name: label }).first().click()
  await page.getByRole('dialog').getByText(choice, { exact: true }).click()
  // Without this wait a following pick could find the old list still open and search the wrong
  // one.
  await expect(page.getByRole('dialog')).toHaveCount(0)
}

/** The timesheets that were made from now on. */
function newTimesheets(platform: RunningPlatform) {
  // The count is taken once, and the returned function reads the store afresh on each call, so it
  // can be polled. With 5 timesheets before and 2 added, `slice(5)` gives those two. This relies
  // on new ones being appended and none being removed.
  const before = work(platform).timesheets.all().length
  return () => work(platform).timesheets.all().slice(before)
}

/**
 * Stops before the page's own "Sign" button, so that a test can change the timesheet between the
 * ink and the sending.
 */
async function sign(page: Page, name: string) {
  await field(page, 'Signed by').fill(name)
  await drawSignature(page)
}

test('a worker writes a timesheet with a docket, finds it in the list, corrects and signs it', async ({
  page,
  platform,
}) => {
  const { digitalDockets, orders, clients } = work(platform)
  const client = clients.find(({ name }) => name === 'Kestrel Water')!
  const order = orders.find(({ clientId }) => clientId === client.id)!
  const docket = digitalDockets.all()[0]!
  // The docket is tied to an order of the client that the timesheet will be for, before the app
  // reads any data.
  digitalDockets.change(docket.id, { orderId: order.id })
  const made = newTimesheets(platform)

  await signIn(page, 'olive')
  await page.getByText('Timesheets', { exact: true }).click()
  await tap(page, 'Add Timesheet')
  await page.getByRole('button', { name: /^Teal Creek Bridge/ }).click()
  await page.getByRole('button', { name: /^Concreter/ }).click()
  await arrive(page, 'Add Timesheet')
  await page.getByLabel('End time').fill('12:00')
  await tap(page, '+ Add Activity')
  // A further activity begins where the one before it ends.
  await expect(page.getByLabel('Start time').nth(1)).toHaveValue('12:00')
  await page.getByRole('spinbutton', { name: 'Break time' }).fill('45')
  // A phone loads the page anew behind its camera.
  await expect.poll(async () => JSON.stringify((await stored(page)).profile_drafts)).toContain('"45"')
  // The reload may only come once the draft in the device's storage holds the break, otherwise the
  // form could come back without it.
  await page.reload()
  // 4:15 is five hours less the break of 45 minutes, so the total shows that both the times and
  // the break outlived the reload.
  await expect(page.getByText('Total time: 4:15')).toBeVisible()
  await section(page, 'Dockets').getByRole('button').first().click()
  await tap(page, 'Add digital docket')
  await page.getByText(`#${docket.id}`).click()
  await arrive(page, 'Add Timesheet')
  // The docket is picked on another page, and the form must still have its values on the way back.
  await expect(page.getByText('Total time: 4:15')).toBeVisible()
  await expect(page.getByText('Plant hire docket')).toBeVisible()
  await page
    .getByLabel('Upload a file')
    .setInputFiles({ name: 'paper.png', mimeType: 'image/png', buffer: Buffer.from('a picture') })
  await field(page, 'Docket Number').fill('4711')
  await tap(page, 'Add')
  await confirm(page)
  await arrive(page, 'Timesheets')
  // Matching against a list of one also checks the length: a second record would fail here.
  expect(made()).toMatchObject([{ userId: OLIVE, clientId: client.id, digitalDocketId: docket.id }])

  await page.getByText('Break: 45 mins').click()
  await arrive(page, /^Timesheet #/)
  await tap(page, 'Edit')
  await arrive(page, 'Edit Timesheet')
  await expect(page.getByLabel('Start time').nth(1)).toHaveValue('12:00')
  await field(page, 'Comments').fill('Rain from noon')
  // Only the number of the paper docket changes, from 4711 to 4712. Its picture is not chosen
  // again, which the last check of this test depends on.
  await field(page, 'Docket Number').fill('4712')
  await tap(page, 'Save')
  await confirm(page)
  await arrive(page, /^Timesheet #/)
  await expect(page.getByText('Rain from noon')).toBeVisible()
  await tap(page, 'Sign')
  await arrive(page, 'Sign timesheets')
  await sign(page, 'Olive Hart')
  await tap(page, 'Sign')
  await confirm(page)
  await arrive(page, /^Timesheet #/)
  await expect(page.getByText('Signed by: Olive Hart')).toBeVisible()
  // A signed timesheet can no longer be edited by the worker. The check for the signature comes
  // first, so the button is not looked for on a page that is still loading.
  await expect(page.getByRole('button', { name: 'Edit', exact: true })).toHaveCount(0)
  expect(made()).toMatchObject([
    { comments: 'Rain from noon', signatureName: 'Olive Hart', digitalDocketId: docket.id },
  ])
  // The picture is fetched from the storage and compared by content: the edit must keep the
  // uploaded file while it replaces the number.
  const { number, picture } = work(platform).capturedDockets.need(made()[0]!.capturedDocketId!)
  const kept = await page.request.get(platform.storage.address(picture!))
  expect([number, await kept.text()]).toEqual(['4712', 'a picture'])
})

test('a supervisor writes a timesheet for two of the crew beside their other work, signs and approves both', async ({
  page,
  platform,
}) => {
  // Turns the check for overlapping times on, which the blocked "Add" further down needs.
  platform.setSetting('harbour', 'mobile_overlapping_timesheet_validation', '1')
  const { timesheets, digitalDockets } = work(platform)
  const { id } = timesheets.find(({ userId, isApproved }) => userId === OLIVE && !isApproved)!
  const [docket] = digitalDockets.all()
  // This older timesheet gets a docket and a comment of its own, which the end of the test looks
  // up again after the work on the new ones.
  const known = timesheets.change(id, {
    digitalDocketId: docket!.id,
    comments: 'Late',
    signature: null,
  })
  digitalDockets.change(docket!.id, { orderId: known.orderId })
  const today = work(platform).now()
  // Builds a time of today with the offset of the platform's clock: `at(8)` gives today's date
  // followed by `T08:00:00` and that offset.
  const at = (hour: number) =>
    `${today.toISODate()}T${String(hour).padStart(2, '0')}:00:00${today.toFormat('ZZ')}`
  // The id is left out, so that the copy is added as a record of its own and does not pass for the
  // known one.
  const { id: __, ...other } = known
  timesheets.add({
    ...other,
    date: today.toISODate()!,
    entries: [{ ...known.entries[0]!, startAt: at(8), endAt: at(10) }],
  })
  // Called after the copy for today has been added, so `made` holds just what the supervisor
  // writes.
  const made = newTimesheets(platform)

  await signIn(page, 'sam', { tenantId: 'harbour', path: '/#/timesheets/supervisor' })
  await tap(page, 'Add Timesheet')
  await arrive(page, 'Select workers')
  await page.getByPlaceholder('Search').fill('ben')
  await page.getByText('Ben Kaya').click()
  await expect(page.getByText('Olive Hart')).toHaveCount(0)
  // Ben is ticked while the search hides Olive. Emptying the search must not lose him, as the two
  // records further down prove.
  await page.getByPlaceholder('Search').fill('')
  await page.getByText('Olive Hart').click()
  await tap(page, 'Next')
  await arrive(page, 'Add Timesheet')
  await pick(page, 'Client', 'Kestrel Water')
  await pick(page, 'Project', 'Teal Creek Bridge Replacement')
  await pick(page, 'Task', 'Concreter')
  // Olive has work from 8:00 to 10:00 today, and the times that the form proposes run into it. One
  // worker's clash blocks the form for both.
  await expect(page.getByText('Overlapping times with submitted timesheets')).toBeVisible()
  await expect(page.getByRole('button', { name: 'Add', exact: true })).toHaveAttribute(
    'aria-disabled',
    'true',
  )
  await page.getByLabel('End time').fill('12:00')
  // From 10:00 to 12:00 the new work only touches the older one that ends at 10:00, and touching
  // does not count as overlapping.
  await page.getByLabel('Start time').fill('10:00')
  await expect(page.getByText('Overlapping times')).toBeHidden()
  await tap(page, 'Add')
  await confirm(page)
  // One form makes a record for each worker, expected in the order in which they were picked.
  expect(made().map(({ userId }) => userId)).toEqual([BEN, OLIVE])
  await arrive(page, 'Timesheets')

  // Ticked by id, because the two cards were written with the same project, task and times.
  for (const one of made()) await page.getByRole('checkbox', { name: `Timesheet #${one.id}` }).check()
  await tap(page, 'Sign')
  await arrive(page, 'Sign timesheets')
  await sign(page, 'Sam Okafor')
  await tap(page, 'Sign')
  await confirm(page)
  await expect(page.getByText('Some timesheets are already signed')).toBeVisible()
  // Nothing is ticked again after the signing: the selection has to last, so that the same two are
  // approved.
  await tap(page, 'Approve')
  await confirm(page)
  // Polled, since the store may change only after the dialog has closed.
  await expect.poll(() => made().map(({ isApproved }) => isApproved)).toEqual([true, true])
  expect(made()).toMatchObject([{ signatureName: 'Sam Okafor' }, { signatureName: 'Sam Okafor' }])

  const isKnown = page.getByRole('checkbox', { name: `Timesheet #${id}` })
  // The card is found through the checkbox inside it. The task alone would fit the new cards as
  // well.
  await page.getByTestId('global-list-card').filter({ has: isKnown }).getByText('Concreter').click()
  await arrive(page, /^Timesheet #/)
  await tap(page, 'View')
  await arrive(page, 'Plant hire docket')
  await expect(page.getByAltText('signature')).toBeVisible()
  await page.getByTestId('screen-goBack').click()
  await arrive(page, /^Timesheet #/)
  await tap(page, 'Edit')
  await arrive(page, 'Edit Timesheet')
  // The older record must still have its own comment and start, untouched by the 10:00 that was
  // entered for the new ones.
  await expect(field(page, 'Comments')).toHaveValue('Late')
  await expect(page.getByLabel('Start time').first()).toHaveValue('07:00')
})

/** Writes a timesheet on the older page, which is there without a connection. */
async function writeTimesheet(page: Page, comments: string) {
  // Begins and ends on the list, so calls can follow one another. The times stay as the form
  // proposes them.
  await tap(page, 'Add Timesheet')
  await arrive(page, 'Add Timesheet')
  await pick(page, 'Client', 'Kestrel Water')
  await pick(page, 'Project', 'Teal Creek Bridge Replacement')
  await pick(page, 'Task', 'Concreter')
  await field(page, 'Comments').fill(comments)
  await tap(page, 'Add')
  await confirm(page)
  await arrive(page, 'Timesheets')
}

/** Changes the comments of the timesheet on top. */
async function correct(page: Page, comments: string) {
  // Takes the first card, so the caller has to know which timesheet is on top.
  await page.getByRole('button', { name: 'Edit', exact: true }).first().click()
  await arrive(page, 'Edit Timesheet')
  await field(page, 'Comments').fill(comments)
  await tap(page, 'Save')
  await confirm(page)
  await arrive(page, 'Timesheets')
}

test('timesheets written without a connection are at the server once, as they were last, also after a refusal', async ({
  page,
  platform,
  context,
}) => {
  const made = newTimesheets(platform)
  const comments = () => made().map((one) => one.comments)
  // Set up before the app is opened, as the connection is cut later on.
  await filesFromTheDevice(context, builtAppFolder)
  await signIn(page, 'olive', { path: '/#/timesheets/mytimesheets' })
  // The connection is cut only when this data is on the device. Any earlier, the form could miss
  // what it needs offline.
  await expect.poll(async () => Object.keys(await stored(page))).toContain('offline.data.new.digitalDockets')
  await context.setOffline(true)
  await writeTimesheet(page, 'First words')
  await correct(page, 'Last words')
  await context.setOffline(false)
  // Writing and correcting offline must come down to one record with the last text: neither "First
  // words" nor a second entry may reach the server.
  await expect.poll(comments).toEqual(['Last words'])

  const failed = page.getByText('1 item failed to sync when you came back online.')
  await context.setOffline(true)
  await writeTimesheet(page, 'Refused')
  // Set while the page is still offline, so the first attempt after the return already meets the
  // refusal. It has no `times` and holds until `recover`.
  platform.fail({ path: '/timesheets', status: 422, message: 'The site was closed' })
  await context.setOffline(false)
  await expect(failed).toBeVisible()
  // The platform has to accept again before the corrected timesheet is saved, or it would be
  // refused once more.
  platform.recover()
  await failed.click()
  await tap(page, 'Review')
  await arrive(page, 'Edit Timesheet')
  await expect(field(page, 'Comments')).toHaveValue('Refused')
  await field(page, 'Comments').fill('Taken')
  await tap(page, 'Save')
  await confirm(page)
  await expect(failed).toBeHidden()
  // The refused text never became a record; only its correction did.
  expect(comments()).toEqual(['Last words', 'Taken'])

  await context.setOffline(true)
  // This time the refusal hits a change to a timesheet that the server already has, so discarding
  // must drop the change and not the timesheet.
  await correct(page, 'Given up')
  platform.fail({ path: '/timesheets', status: 422, message: 'The site was closed' })
  await context.setOffline(false)
  await expect(failed).toBeVisible()
  platform.recover()
  await failed.click()
  await tap(page, 'Discard')
  await tap(page, 'Delete')
  await expect(failed).toBeHidden()
  // Opens the timesheet on top again, to see that the discarded words are gone from the device
  // too.
  await page.getByRole('button', { name: 'Edit', exact: true }).first().click()
  await arrive(page, 'Edit Timesheet')
  await expect(field(page, 'Comments')).not.toHaveValue('Given up')
})

test('a long list is read to its end and filtered; one that is saved again after a lost answer is there once, and goes by e-mail', async ({
  page,
  platform,
}) => {
  const { timesheets, roles } = work(platform)
  const { id: _, ...known } = timesheets.find(({ userId }) => userId === OLIVE)!
  const operator = roles.find(({ name }) => name === 'Plant operator')!
  // Adds one timesheet a day, from 31 days back (`day` 1) to 60 days back (`day` 30). Only the
  // oldest has the other role, so it lies beyond the first 25 cards and shows up only when the
  // list reads on.
  for (let day = 1; day <= 30; day++) {
    const date = work(platform)
      .now()
      .minus({ days: 30 + day })
      .toISODate()!
    timesheets.add({ ...known, date, ...(day === 30 && { roleId: operator.id }) })
  }
  await signIn(page, 'olive', { path: '/#/timesheets/mytimesheets' })
  const cards = page.getByTestId('global-list-card')
  await expect(cards).toHaveCount(25)
  // Bringing the last card into view is what loads the next part of the list.
  await cards.last().scrollIntoViewIfNeeded()
  await expect(cards.filter({ hasText: 'Plant operator' })).toHaveCount(1)
  await tap(page, 'Filter')
  await page.getByRole('textbox', { name: 'Task' }).click()
  await page.getByRole('dialog').getByText('Plant operator').click()
  await expect(cards).toHaveCount(1)

  // Taken after the 30 seeded ones, which would otherwise count as new.
  const made = newTimesheets(platform)
  await tap(page, 'Add Timesheet')
  await page.getByRole('button', { name: /^Teal Creek Bridge/ }).click()
  await page.getByRole('button', { name: /^Concreter/ }).click()
  await arrive(page, 'Add Timesheet')
  // The timesheet arrives but its answer is lost, once. The app has to send it again by itself,
  // and the server must end up with one record and not two.
  platform.fail({ path: '/timesheets', method: 'POST', noAnswer: 'lost', times: 1 })
  await tap(page, 'Add')
  await expect(dialog(page)).toContainText('Timesheet successfully added.')
  await confirm(page)
  expect(made()).toHaveLength(1)

  // The filter was not taken off, so the card of the plant operator is still within reach without
  // scrolling.
  await cards.getByText('Plant operator').click()
  await arrive(page, /^Timesheet #/)
  await page.getByRole('textbox', { name: 'Send to' }).fill('office@example.com')
  await page.getByRole('textbox', { name: 'Email subject' }).fill('Last month')
  await tap(page, 'Send')
  await confirm(page)
  await expect(page.getByRole('button', { name: 'Email sent' })).toBeVisible()
  expect(platform.outbox.at(-1)).toMatchObject({ to: ['office@example.com'], subject: 'Last month' })
})

test('a supervisor writes the timesheets of a shift’s crew at once, and sends them together', async ({
  page,
  platform,
}) => {
  platform.setSetting('harbour', 'mobile_checkinout', 0)
  const { allocations, forms, shifts } = work(platform)
  // No form is required before the timesheets, so the journey is not held up by filling one in.
  for (const { id } of forms.all()) forms.change(id, { requiredForTimesheets: false })
  // Finds Sam's allocation to a shift that starts today, by comparing the date at the front of the
  // ISO time. Its id, not that of the shift, goes into the address.
  const shift = allocations.find(
    ({ userId, shiftId }) =>
      userId === SAM && shifts.need(shiftId).startAt.startsWith(work(platform).today()),
  )!
  const made = newTimesheets(platform)
  await signIn(page, 'sam', { tenantId: 'harbour', path: `/#/allocation/${shift.id}` })
  await tap(page, 'Crew Timesheet')
  await arrive(page, 'Select workers')
  await expect(page.getByText('Sam Okafor')).toBeVisible()
  await page.getByRole('checkbox', { name: 'All', exact: true }).check()
  await tap(page, 'Add Timesheet')
  await arrive(page, 'Add Timesheet')
  await field(page, 'Comments').fill('All day')
  await tap(page, 'Add')
  await confirm(page)
  await arrive(page, 'Select workers')
  // "Add" only keeps the timesheets on the page of the crew. Nothing reaches the server before
  // "Submit".
  expect(made()).toEqual([])
  // The name goes on after the bracket, so only its beginning is matched.
  await page.getByRole('button', { name: /^Submit \(/ }).click()
  await confirm(page)
  await arrive(page, 'Allocation')
  // The size of the crew is left open; more than one record is enough to show that it was not just
  // Sam's.
  expect(made().length).toBeGreaterThan(1)
  // A set of one value means that each record got the comment that was typed once.
  expect(new Set(made().map(({ comments }) => comments))).toEqual(new Set(['All day']))
  expect(made()).toContainEqual(expect.objectContaining({ userId: SAM, allocationId: shift.id }))
})

test('nobody signs, approves or changes hours that somebody else has changed or signed meanwhile, unseen', async ({
  page,
  platform,
}) => {
  const { timesheets } = work(platform)
  const { id, entries } = timesheets.find(({ userId, isApproved }) => userId === OLIVE && !isApproved)!
  const unsigned = { signature: null, signatureName: null }
  timesheets.change(id, unsigned)
  // Plays somebody else who moves the end to half past the given hour: `endAt(13)` turns the time
  // into `T13:30`. It starts from the entry as first read, so calls do not build on each other.
  const endAt = (hour: number) =>
    timesheets.change(id, {
      entries: [{ ...entries[0]!, endAt: entries[0]!.endAt!.replace(/T..:../, `T${hour}:30`) }],
    })
  endAt(15)
  const isIt = page.getByRole('checkbox', { name: `Timesheet #${id}` })
  const card = page.getByTestId('global-list-card').filter({ has: isIt })

  await signIn(page, 'sam', { tenantId: 'harbour', path: '/#/timesheets/supervisor' })
  await isIt.check()
  // The page has loaded 15:30 by now. The approval must be held back, because the supervisor has
  // not seen the new end.
  endAt(13)
  await tap(page, 'Approve')
  await confirm(page)
  await expect(page.getByText('Somebody else has changed this')).toBeVisible()
  await expect(card).toContainText('1:30 PM')
  expect(timesheets.need(id).isApproved).toBe(false)

  // `check` leaves a ticked box as it is, so this works whether or not the refused approval
  // cleared the selection.
  await isIt.check()
  await tap(page, 'Sign')
  await arrive(page, 'Sign timesheets')
  await sign(page, 'Sam Okafor')
  // The hours change after the ink is drawn but before it is sent, so the signature would cover
  // hours that Sam has not read.
  endAt(12)
  await tap(page, 'Sign')
  await confirm(page)
  // The new hours are shown and the old ink no longer counts: "Sign" stays blocked until a
  // signature is drawn again.
  await expect(page.getByText('7:00 AM - 12:30 PM')).toBeVisible()
  await expect(page.getByRole('button', { name: 'Sign', exact: true })).toHaveAttribute(
    'aria-disabled',
    'true',
  )
  expect(timesheets.need(id).signature).toBeNull()
  timesheets.change(id, { signature: 'signatures/olive.png', signatureName: 'Olive Hart' })
  await drawSignature(page)
  await tap(page, 'Sign')
  await confirm(page)
  // The first name is the worker's and the second the signer's. Here both are Olive.
  const told = 'The timesheet of Olive Hart was signed meanwhile by Olive Hart.'
  await expect(page.getByRole('alert').filter({ hasText: told })).toBeVisible()
  expect(timesheets.need(id).signatureName).toBe('Olive Hart')

  timesheets.change(id, unsigned)
  await page.reload()
  await tap(page, 'Close')
  await card.getByRole('button', { name: 'Edit', exact: true }).click()
  await arrive(page, 'Edit Timesheet')
  await page.getByLabel('End time').fill('10:00')
  // The save has to look at the current state first. When that cannot be read, it must stop rather
  // than overwrite blindly.
  platform.fail({ operation: 'getSupervisorTimesheets', status: 503 })
  await tap(page, 'Save')
  await expect(page.getByText('Nothing was saved')).toBeVisible()
  platform.recover()
  timesheets.change(id, { signature: 'signatures/olive.png', signatureName: 'Olive Hart' })
  await tap(page, 'Save')
  await expect(page.getByText(told)).toBeVisible()
  // The end is still 12:30 from `endAt(12)`, so neither attempt to save 10:00 got through.
  expect(timesheets.need(id).entries[0]!.endAt).toContain('T12:30')
})

test('one whose answer was lost does not overlap itself, and a photo that is still being read goes along', async ({
  page,
  platform,
}) => {
  platform.setSetting('harbour', 'mobile_overlapping_timesheet_validation', '1')
  const made = newTimesheets(platform)
  // Runs before the app's own scripts, so it has to be registered before the sign-in. Each file is
  // read 1.5 seconds late, which leaves the photo unfinished when the next step is taken. The
  // reader is handed on through `call`, as the native method needs it as `this`.
  await page.addInitScript(() => {
    const read = FileReader.prototype.readAsDataURL
    FileReader.prototype.readAsDataURL = function (file) {
      setTimeout(() => read.call(this, file), 1500)
    }
  })
  await signIn(page, 'olive', { path: '/#/timesheets/mytimesheets' })
  await tap(page, 'Add Timesheet')
  await page.getByRole('button', { name: /^Teal Creek Bridge/ }).click()
  await page.getByRole('button', { name: /^Concreter/ }).click()
  await arrive(page, 'Add Timesheet')
  await page.getByLabel('Start time').fill('01:00')
  await page.getByLabel('End time').fill('03:00')
  await section(page, 'Dockets').getByRole('button').first().click()
  await page
    .getByLabel('Upload a file')
    .setInputFiles({ name: 'paper.png', mimeType: 'image/png', buffer: Buffer.from('a picture') })
  // Waits for the photo.
  await tap(page, 'Add digital docket')
  await arrive(page, /docket/i)
  await page.getByTestId('screen-goBack').click()
  await arrive(page, 'Add Timesheet')
  await expect(page.getByText('paper.png')).toBeVisible()

  // Two answers are lost, so the attempt that the app repeats by itself fails as well and the user
  // is told. The server may already hold 01:00 to 03:00 by then.
  platform.fail({ path: '/timesheets', method: 'POST', noAnswer: 'lost', times: 2 })
  await tap(page, 'Add')
  await confirm(page)
  // The corrected 01:00 to 04:00 overlaps what was sent before. It must count as the same
  // timesheet, not as a clash.
  await page.getByLabel('End time').fill('04:00')
  await tap(page, 'Add')
  await expect(dialog(page)).toContainText('Timesheet successfully added.')
  await confirm(page)
  expect(made()).toHaveLength(1)
  // The list must hold two entries; the empty object accepts any content for the second.
  expect(made()[0]).toMatchObject({ entries: [{ endAt: expect.stringContaining('T04:00') }, {}] })
  expect(made()[0]!.capturedDocketId).not.toBeNull()
})

test('two refused timesheets are corrected side by side, and each comes back with its own values', async ({
  page,
  platform,
  context,
}) => {
  const { digitalDockets, orders, clients } = work(platform)
  const client = clients.find(({ name }) => name === 'Kestrel Water')!
  const { id: orderId } = orders.find(({ clientId }) => clientId === client.id)!
  const { id } = digitalDockets.change(digitalDockets.all()[0]!.id, { orderId })
  const made = newTimesheets(platform)
  await filesFromTheDevice(context, builtAppFolder)
  await signIn(page, 'olive', { path: '/#/timesheets/mytimesheets' })
  await expect.poll(async () => Object.keys(await stored(page))).toContain('offline.data.new.digitalDockets')
  await context.setOffline(true)
  await writeTimesheet(page, 'Morning')
  await writeTimesheet(page, 'Evening')
  platform.fail({ path: '/timesheets', status: 422, message: 'The site was closed' })
  await context.setOffline(false)
  // Fits both "1 item" and "2 items", as the number goes down while the timesheets are corrected.
  const banner = page.getByText(/items? failed to sync when you came back online/)
  const review = async (place: number) => {
    await banner.click()
    await page.getByRole('button', { name: 'Review' }).nth(place).click()
  }
  await expect(banner).toContainText('2 items')
  platform.recover()
  await review(0)
  await expect(field(page, 'Comments')).toHaveValue('Morning')
  await field(page, 'Comments').fill('Early morning')
  // The first correction is still unsaved when the second is opened, which is why the app asks
  // before it leaves.
  await review(1)
  await confirm(page, 'Leave')
  // The first form stays in the document beneath this one, so the last field is the one in front.
  await expect(field(page, 'Comments').last()).toHaveValue('Evening')
  await section(page, 'Dockets').last().getByRole('button').first().click()
  await tap(page, 'Add digital docket')
  await page.getByText(`#${id}`).click()
  await expect(section(page, 'Dockets').last().getByText('Plant hire docket')).toBeVisible()
  await tap(page, 'Save')
  await confirm(page)
  // Saving the second brings back the first with the words typed into it, neither lost nor
  // replaced by those of the other.
  await expect(field(page, 'Comments')).toHaveValue('Early morning')
  await tap(page, 'Save')
  await confirm(page)
  await expect(banner).toBeHidden()
  // Sorted, because the evening is saved before the morning and the order of arrival does not
  // matter here.
  expect(
    made()
      .map(({ comments }) => comments)
      .sort(),
  ).toEqual(['Early morning', 'Evening'])
})
