/*
 * Follows dockets from an open shift to the platform: filled in, signed, submitted, and kept as a
 * draft wherever something gets in the way. The tests reload pages, cut the connection, fill the
 * device or open a second tab, and then count what the platform holds, since each docket has to
 * arrive exactly once. `newDockets` is called before the first submission and gives that count.
 * `fillIn` and `sign` enter the data. Because pages slide over each other, `arrive` waits until
 * one screen is left before a control that both might have is used.
 */
import type { Page } from '@playwright/test'
import type { RunningPlatform } from '../local-platform/index'
import { builtAppFolder, expect, test } from './app'
import { stored } from './deviceStorage'
import { drawSignature } from './drawSignature'
import { filesFromTheDevice } from './ownFiles'
import { signIn } from './signIn'
import { allocations, MIA, work } from './workday'

/** "Plant hire docket". */
const TEMPLATE = 651
const NOAH = 13

const tap = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).click()
const dialog = (page: Page) => page.getByTestId('store-dialog')
/**
 * Searches inside the dialog only, as the page behind it may have a button of the same name, such
 * as "Submit".
 */
const confirm = (page: Page, name: string) => dialog(page).getByText(name, { exact: true }).click()

/** The page that was left has slid out. */
const arrive = (page: Page) => expect(page.locator('.screen')).toHaveCount(1)
/**
 * Waits first, because during a slide there are two back buttons and the tap would fail for
 * finding both.
 */
async function goBack(page: Page) {
  await arrive(page)
  await page.getByTestId('screen-goBack').click()
}

/** Picks from the list that a field opens. */
async function pick(page: Page, name: string, choice: string) {
  await page.getByRole('textbox', { name, exact: true }).click()
  await page.getByRole('dialog').getByText(choice).click()
}

async function addPhoto(page: Page) {
  // Listening starts before the tap, or the picker could open unnoticed.
  const choosing = page.waitForEvent('filechooser')
  await tap(page, 'Choose from photos')
  await (
    await choosing
  ).setFiles({ name: 'paper.png', mimeType: 'image/png', buffer: Buffer.from('a picture') })
}

/** The path of a docket for Mia's first shift of today, with a row for her and one for Noah. */
function forCrew(platform: RunningPlatform) {
  // Yields the id of each one's first shift. With 7 and 9 the path ends in /allocation/7/7,9:
  // Mia's shift is where the docket is opened from, and also the first of its rows.
  const [mia, noah] = [MIA, NOAH].map((userId) => allocations(platform, 0, userId)[0]!.id)
  return `/#/docketTemplate/${TEMPLATE}/allocation/${mia}/${mia},${noah}`
}

/** Answers what the shift can't tell. */
async function fillIn(page: Page, machine: string) {
  await pick(page, 'Supervisor', 'Sam Okafor')
  await page.getByRole('textbox', { name: 'Machine' }).fill(machine)
  await page.getByRole('spinbutton', { name: 'Hours' }).fill('8')
}

/**
 * Leaves the submission to the caller, so a test can do something else in between.
 */
async function sign(page: Page, name: string) {
  await page.getByRole('textbox', { name: 'Signed by' }).fill(name)
  await drawSignature(page)
}

/** Counts what was made from now on. */
function newDockets(platform: RunningPlatform) {
  // Remembers how many there are and later returns what comes after that place. With four at the
  // start and six later, the last two are the new ones; this relies on new dockets being added at
  // the end.
  const { digitalDockets } = work(platform)
  const before = digitalDockets.all().length
  return () => digitalDockets.all().slice(before)
}

const openDockets = async (page: Page, tab: string) => {
  await tap(page, 'Explore')
  await page.getByTestId('global-menu-item').filter({ hasText: 'Dockets' }).click()
  await page.getByRole('tab', { name: tab }).click()
}

test('a crew’s docket is checked, previewed, signed by the client, sent by e-mail and copied', async ({
  page,
  platform,
}) => {
  const made = newDockets(platform)
  await signIn(page, 'mia', { path: forCrew(platform) })
  const second = page.getByRole('region', { name: 'Answer 2' })
  await expect(second.getByRole('textbox').first()).toHaveValue('Noah Webb')
  await fillIn(page, 'Excavator')
  // Puts Mia into Noah's row as well, so that she is there twice.
  await second.getByRole('textbox').first().click()
  await page.getByRole('dialog').getByText('Mia Torres').click()
  await tap(page, 'Get It Signed')
  // Both rows that name her are marked, and the docket does not go on to be signed.
  await expect(page.getByText('Cannot add the same worker more than once.')).toHaveCount(2)
  await second.getByRole('textbox').first().click()
  await page.getByRole('dialog').getByText('Noah Webb').click()

  await tap(page, 'Get It Signed')
  await sign(page, 'Carla Client')
  await tap(page, 'Preview')
  await expect(page.getByText('PDF Viewer')).toBeVisible()
  // The signature and its name have to survive the preview, since the docket is submitted right
  // afterwards without signing again.
  await page.getByTestId('appBar-goBack').click()
  await tap(page, 'Submit')
  await confirm(page, 'Submit')
  await expect(dialog(page)).toContainText('The docket has been submitted successfully.')
  await confirm(page, 'OK')
  // Matching against a list of one also fails if there are two.
  expect(made()).toMatchObject([{ createdBy: MIA, signatureName: 'Carla Client' }])

  await openDockets(page, 'Completed')
  await page.getByText('Mia Torres, Noah Webb').click()
  await expect(page.getByAltText('signature')).toBeVisible()
  await page.getByRole('textbox', { name: 'Send to' }).fill('carla@example.com, office@example.com')
  await page.getByRole('textbox', { name: 'Email subject' }).fill('Excavator')
  await tap(page, 'Send')
  await confirm(page, 'OK')
  await expect(page.getByRole('button', { name: 'Email sent' })).toBeVisible()
  // The one field with a comma in it has to become two separate recipients.
  expect(platform.outbox.at(-1)).toMatchObject({ to: ['carla@example.com', 'office@example.com'] })

  await tap(page, 'options')
  await page.getByText('Copy this to a new docket').click()
  // The completed docket's page is gone, so the fields below belong to the copy.
  await expect(page.getByRole('textbox', { name: 'Send to' })).toBeHidden()
  await expect(page.getByRole('textbox', { name: 'Machine' })).toHaveValue('Excavator')
  await tap(page, 'Get It Signed')
  // A copy takes over the answers but never the signature: the name is empty and nothing can be
  // submitted until somebody signs again.
  await expect(page.getByRole('textbox', { name: 'Signed by' })).toHaveValue('')
  await expect(page.getByRole('button', { name: 'Submit' })).toBeDisabled()

  await tap(page, 'Cancel Signing')
  await tap(page, 'Save')
  await confirm(page, 'OK')
  await page.getByRole('tab', { name: 'Saved' }).click()
  await expect(page.getByText('Mia Torres, Noah Webb')).toBeVisible()
  await tap(page, 'Delete')
  await confirm(page, 'OK')
  // The draft was the only saved one, so deleting it leaves the list empty.
  await expect(page.getByText('No items found')).toBeVisible()
})

test('a signed docket is there once, whatever becomes of its page while it is being sent', async ({
  page,
  platform,
  context,
}) => {
  const made = newDockets(platform)
  // Holds up the next submission for three seconds, long enough to act while it is under way. What
  // is passed in overrides the defaults: `{ status: 503, times: 2 }` keeps the delay but lets two
  // requests fail. It has to be called shortly before the submission it is meant for.
  const isSlow = (how = {}) => platform.fail({ operation: 'addDigitalDocket', delay: 3000, times: 1, ...how })
  const submit = async () => {
    await sign(page, 'Carla Client')
    await tap(page, 'Submit')
    await confirm(page, 'Submit')
  }
  const signAndSubmit = async () => {
    await tap(page, 'Get It Signed')
    await submit()
  }
  const submitted = page.getByText('The docket has been submitted successfully.')
  const sending = page.getByText('Submitting docket')
  const machine = page.getByRole('textbox', { name: 'Machine' })
  // Several dockets of this crew pile up during the test, so the first one is taken.
  const ofCrew = page.getByText('Mia Torres, Noah Webb').first()
  // Opens a completed docket and copies it, which gives each part of the test a new docket with
  // the same answers.
  const copy = async () => {
    // The signing page has to be gone first, or loading anew could cut off a submission.
    await expect(page.getByRole('button', { name: 'Submit' })).toBeHidden()
    // A change after the # alone would keep the loaded page. The new query makes the browser load
    // it from the start.
    await page.goto(`/?${Date.now()}#/menu`)
    await openDockets(page, 'Completed')
    await ofCrew.click()
    await tap(page, 'options')
    await page.getByText('Copy this to a new docket').click()
    await arrive(page)
  }

  await filesFromTheDevice(context, builtAppFolder)
  await signIn(page, 'mia', { path: forCrew(platform) })
  await fillIn(page, 'Excavator')
  await signAndSubmit()
  await confirm(page, 'OK')

  // It is signed as it was opened, and the page is loaded anew.
  await copy()
  isSlow()
  await signAndSubmit()
  await expect(sending).toBeVisible()
  // The address now leads to the saved docket, so the reload brings back this one and not an empty
  // form.
  await expect(page).toHaveURL(/saved/)
  await page.reload()
  // Signed and sent a second time, whatever became of the first request. Together with the docket
  // from the start that must make two, not three.
  await signAndSubmit()
  await confirm(page, 'OK')
  expect(made()).toHaveLength(2)

  // Who goes back is asked nothing, and finds the docket again if the server fails.
  await copy()
  // Two failures, so a single repeated attempt does not get through either.
  isSlow({ status: 503, times: 2 })
  await signAndSubmit()
  await expect(sending).toBeVisible()
  await page.goBack()
  await expect(machine).toBeHidden()
  await confirm(page, 'OK')
  await expect(sending).toBeHidden()
  // The failed docket has not reached the platform; it is looked for among the saved ones next.
  expect(made()).toHaveLength(2)
  await page.getByRole('tab', { name: 'Saved' }).click()
  await ofCrew.click()

  // Its page goes when its review has sent it.
  await context.setOffline(true)
  // Opened without a connection, so the review has to work from what the device holds.
  await tap(page, 'Review')
  await expect(page.getByText('Worker 2')).toBeVisible()
  await arrive(page)
  await context.setOffline(false)
  // Fails again, this time without delay, so the signature that was given is left with an unsent
  // docket.
  platform.fail({ operation: 'addDigitalDocket', status: 503, times: 2 })
  await signAndSubmit()
  await confirm(page, 'OK')
  // The client signs once.
  isSlow()
  await tap(page, 'Get It Signed')
  // The name from the failed attempt is still there, and the docket goes out without a new
  // signature.
  await expect(page.getByRole('textbox', { name: 'Signed by' })).toHaveValue('Carla Client')
  await tap(page, 'Submit')
  await confirm(page, 'Submit')
  await expect(sending).toBeVisible()
  await page.goBack()
  // Going back leads to the form while the docket is still being sent. Only when that succeeds
  // does the form close as well, and the list of saved ones is empty.
  await expect(machine).toBeVisible()
  await expect(submitted).toBeVisible()
  await expect(page.getByText('No items found')).toBeVisible()
  // The first docket, the one that was reloaded, and this one, in spite of all its attempts.
  expect(made()).toHaveLength(3)
})

test('a docket that is open in two tabs is the same in both, and is submitted once', async ({
  page,
  platform,
  context,
}) => {
  const made = newDockets(platform)
  const machine = (tab: Page) => tab.getByRole('textbox', { name: 'Machine' })
  // A click that changes nothing in the docket, standing for a user who turns to this tab.
  const turnTo = (tab: Page) => tab.locator('.screen-title').click()
  await filesFromTheDevice(context, builtAppFolder)
  await signIn(page, 'mia', { path: forCrew(platform) })
  await fillIn(page, 'Excavator')
  // Only from here on does the address name the saved docket, and the second tab is opened with
  // it.
  await expect(page).toHaveURL(/saved/)
  const other = await context.newPage()
  await other.goto(page.url())
  await expect(machine(other)).toHaveValue('Excavator')
  await machine(other).fill('Crane')
  await turnTo(page)
  // The first tab shows what was typed in the second without being reloaded.
  await expect(page.locator('input[value="Crane"]')).toBeVisible()
  await arrive(page)

  // Its client signs what they have read, and nothing else.
  await context.setOffline(true)
  await tap(page, 'Review')
  await expect(page.getByText('Worker 2')).toBeVisible()
  await arrive(page)
  await context.setOffline(false)
  await tap(page, 'Get It Signed')
  await sign(page, 'Carla Client')
  await turnTo(other)
  // Changes the docket in the other tab after the client has signed in this one.
  await machine(other).fill('Two cranes')
  await page.getByRole('textbox', { name: 'Signed by' }).click()
  await expect(page.getByText('Two cranes')).toBeVisible()
  await tap(page, 'Submit')
  await confirm(page, 'Submit')
  // The signature was given for "Crane" and the docket now says "Two cranes", so it is held back
  // instead of being sent.
  await expect(page.getByText('Please check it as it is now')).toBeVisible()
  await goBack(page)
  // The form behind the signing page has the new answer too.
  await expect(page.locator('input[value="Two cranes"]')).toBeVisible()
  await arrive(page)

  await tap(page, 'Get It Signed')
  // The name and signature are given again, now for the docket as it reads.
  await sign(page, 'Carla Client')
  await tap(page, 'Submit')
  await confirm(page, 'Submit')
  await confirm(page, 'OK')
  await turnTo(other)
  // The tab that did not submit also learns of it and leaves the form, so it can't send the docket
  // a second time.
  await expect(dialog(other)).toContainText('The docket has been submitted successfully.')
  await confirm(other, 'OK')
  await expect(machine(other)).toBeHidden()
  expect(made()).toHaveLength(1)
})

test('a signed docket goes out from a full device, and does not come back once there is room', async ({
  page,
  platform,
}) => {
  const made = newDockets(platform)
  await signIn(page, 'mia', { path: forCrew(platform) })
  await fillIn(page, 'Excavator')
  // A draft has to be on the device before it fills up, as the test is about what becomes of that
  // draft.
  await expect(page).toHaveURL(/saved/)
  // Replaces the browser's `put` with one that throws what a full disk would, while reading and
  // deleting still work. The original is kept for `makeRoom`, which lives on this page's window
  // and would be lost in a reload.
  await page.evaluate(() => {
    const { put } = IDBObjectStore.prototype
    IDBObjectStore.prototype.put = () => {
      throw new DOMException('The disk is full', 'QuotaExceededError')
    }
    Object.assign(window, { makeRoom: () => (IDBObjectStore.prototype.put = put) })
  })
  await tap(page, 'Get It Signed')
  await sign(page, 'Carla Client')
  await tap(page, 'Submit')
  await confirm(page, 'Submit')
  await expect(dialog(page)).toContainText('The docket has been submitted successfully.')
  await confirm(page, 'OK')
  // The docket arrives although nothing could be written on the device.
  expect(made()).toHaveLength(1)

  await page.evaluate('makeRoom()')
  // Whatever gets through tells that it is time to try again.
  await page.waitForTimeout(6000)
  await page.getByTestId('menu-button').click()
  await openDockets(page, 'Saved')
  // All drafts lie under one key, so taking one out is itself a write and has to wait for room.
  // `Object` turns a missing entry into an empty object, which counts as no drafts. Polled,
  // because the write follows in its own time.
  await expect.poll(async () => Object.keys(Object((await stored(page)).dockets_multisave))).toEqual([])
  // Loaded anew, the list is built from the storage and not from what the page remembers.
  await page.reload()
  await expect(page.getByText('No items found')).toBeVisible()
})

test('a docket waits on the phone as a draft, then for a connection, and is there once with its photo', async ({
  page,
  platform,
  context,
}) => {
  const { docketTemplates, digitalDockets } = work(platform)
  const { fields } = docketTemplates.need(TEMPLATE)
  // Adds a photo field with the id 9 to those the template has. It is done before signing in, so
  // the page gets the changed template.
  docketTemplates.change(TEMPLATE, {
    fields: [...fields, { id: 9, type: 'imagecapture', question: 'Photos' }],
  })
  const made = newDockets(platform)
  await filesFromTheDevice(context, builtAppFolder)
  await signIn(page, 'mia', { path: forCrew(platform) })
  await fillIn(page, 'Excavator')
  // The phone has no room for the app while its worker looks at something else.
  await expect(page).toHaveURL(/saved/)
  // Mia has not saved anything herself, so the answer that comes back was kept while she typed.
  await page.reload()
  await expect(page.getByRole('textbox', { name: 'Machine' })).toHaveValue('Excavator')
  // Cut off before the photo is chosen, so it can't be uploaded and has to wait on the device with
  // the draft.
  await context.setOffline(true)
  await addPhoto(page)
  await tap(page, 'Save')
  await confirm(page, 'OK')

  await openDockets(page, 'Saved')
  await page.getByText('Mia Torres, Noah Webb').click()
  // The photo is still with the draft after it was saved and opened again.
  await expect(page.getByText('file-upload-')).toBeVisible()
  await tap(page, 'Review')
  await expect(page.getByText('Worker 2')).toBeVisible()
  await arrive(page)
  await tap(page, 'Get It Signed')
  // Nothing can be submitted before the signature is there, with or without a connection.
  await expect(page.getByRole('button', { name: 'Submit' })).toHaveAttribute('aria-disabled', 'true')
  await sign(page, 'Carla Client')
  await tap(page, 'Submit')
  await confirm(page, 'Submit')
  await expect(page.getByText('The docket has been submitted successfully.')).toBeVisible()
  await expect(page.getByText('Mia Torres, Noah Webb')).toBeHidden()
  // Without a connection the docket already counts as completed for its worker, although the
  // platform has not got it yet.
  await page.getByRole('tab', { name: 'Completed' }).click()
  await expect(page.getByText('Mia Torres, Noah Webb')).toBeVisible()

  // Set while still offline, so the first attempt after the connection returns meets it. Only the
  // upload of the photo is refused.
  platform.fail({ path: '/storage/', method: 'PUT', status: 403 })
  await context.setOffline(false)
  const failed = page.getByText('1 item failed to sync when you came back online.')
  await expect(failed).toBeVisible()
  // A docket whose photo could not be stored is not made without it.
  expect(made()).toEqual([])
  platform.recover()
  // The message leads to the docket that failed, where it can be changed and sent again.
  await failed.click()
  await tap(page, 'Review')
  const machine = page.getByRole('textbox', { name: 'Machine' })
  await machine.fill('Grader')
  await expect(page).toHaveURL(/saved/)
  await page.reload()
  // The change made after the failure is kept through a reload as well, in place of the old
  // answer.
  await expect(machine).toHaveValue('Grader')
  await tap(page, 'Get It Signed')
  await sign(page, 'Carla Client')
  await tap(page, 'Submit')
  await confirm(page, 'Submit')
  await confirm(page, 'OK')
  await expect(failed).toBeHidden()
  // The failed attempt and the new one together make a single docket.
  expect(made()).toHaveLength(1)
  // Picks the machine, field 2, and the photos, field 9. The names on the left rely on the answers
  // lying in that order.
  const [answer, photos] = digitalDockets
    .all()
    .at(-1)!
    .answers.filter(({ field_id }) => [2, 9].includes(Number(field_id)))
  expect(answer).toMatchObject({ value: 'Grader' })
  // The path in the docket has to lead to a file that is really in the storage.
  expect(platform.storage.has((photos!.filepaths as string[])[0]!)).toBe(true)
})

test('dockets are searched, filtered and found again where they were left, and a paper one is photographed', async ({
  page,
  platform,
}) => {
  const { docketTemplates, digitalDockets, capturedDockets } = work(platform)
  // Thirty more templates make the list long enough to be scrolled, so that coming back to the
  // same place means something.
  for (let number = 1; number <= 30; number++)
    docketTemplates.add({ ...docketTemplates.need(TEMPLATE), title: `Delivery ${number}` })
  await signIn(page, 'mia', { path: '/#/menu' })
  await openDockets(page, 'Templates')
  const last = page.getByRole('button', { name: 'Delivery 30' })
  await page.getByRole('button', { name: 'Delivery 20' }).scrollIntoViewIfNeeded()
  await last.scrollIntoViewIfNeeded()
  await last.click()
  await expect(page.getByRole('textbox', { name: 'Machine' })).toBeAttached()
  await goBack(page)
  // The last entry is in view again without scrolling, so the list has kept its place.
  await expect(last).toBeInViewport()

  await page.getByRole('tab', { name: 'Completed' }).click()
  const [submitted] = digitalDockets.all()
  // Found by its number, as other dockets may carry the same names.
  const card = page.getByText(`#${submitted!.id}`)
  await expect(card).toBeVisible()
  await tap(page, 'Filter')
  // Another template's filter has to hide the docket, and its own has to bring it back.
  await pick(page, 'Digital docket template', 'Delivery 3')
  await expect(card).toBeHidden()
  await pick(page, 'Digital docket template', 'Plant hire docket')
  await card.click()
  await expect(page.getByAltText('signature')).toBeVisible()
  await goBack(page)
  // The filter is still set after the docket was opened and left.
  await expect(card).toBeVisible()

  await page.getByRole('tab', { name: 'Templates' }).click()
  await page.getByPlaceholder('Search').fill('hire')
  // None of the thirty deliveries has "hire" in its title, so they all drop out of the search.
  await expect(page.getByText('2 items found')).toBeVisible()
  await tap(page, 'Capture Physical Docket')
  // Tried while the form is empty, to see that it is refused.
  await tap(page, 'Submit')
  await expect(page.getByText('Required.')).toBeVisible()
  await addPhoto(page)
  await addPhoto(page)
  // The second photo takes the place of the first instead of joining it.
  await expect(page.getByText('file-upload-')).toHaveCount(1)
  await page.getByRole('textbox', { name: 'Docket Number' }).fill('4711')
  await tap(page, 'Submit')
  await confirm(page, 'OK')
  // Submitting leads back to the templates, where the search is as it was left.
  await expect(page.getByPlaceholder('Search')).toHaveValue('hire')
  expect(capturedDockets.all().at(-1)).toMatchObject({ number: '4711' })
})
