/*
 * These journeys fill in forms while something gets in the way: a reload, a slow or refusing
 * server, a lost connection, or a colleague in the same form. Each compares the page with the
 * platform's records, so that a lost answer or a second submission shows up. `newResults` is
 * called before the form is opened, and the function it returns is called later for what has been
 * made since. Failures are set up before the step they are to hit; those without a limit last
 * until `platform.recover`.
 */
import type { Browser, BrowserContext, Page } from '@playwright/test'
import type { RunningPlatform } from '../local-platform/index'
import { builtAppFolder, expect, test } from './app'
import { stored } from './deviceStorage'
import { filesFromTheDevice } from './ownFiles'
import { signInOnPhone } from './phone'
import { signIn } from './signIn'
import { allocations, MIA, work } from './workday'

/** "Toolbox talk", which a crew fills in together, and "Site photos". */
const TALK = 602
const PHOTOS = 605

const topic = (page: Page) => page.getByRole('textbox', { name: 'Topic' })
const place = (page: Page) => page.getByRole('textbox', { name: 'Location' })
const banner = (page: Page) => page.locator('.form-banner')
const submit = (page: Page) => page.getByRole('button', { name: 'Submit' }).click()
const goBack = (page: Page) => page.getByTestId('screen-goBack').click()
/**
 * The bytes are plain text and no real PNG, so no step may rely on the picture being decoded.
 */
const photo = { name: 'gate.png', mimeType: 'image/png', buffer: Buffer.from('a picture') }

async function addPhoto(page: Page) {
  // Listening begins before the click, as the chooser may open before a later listener is in
  // place.
  const choosing = page.waitForEvent('filechooser')
  await page.getByRole('button', { name: 'Choose from photos' }).click()
  await (await choosing).setFiles(photo)
}

/** The path of a form for Mia's first shift of today. */
const forShift = (platform: RunningPlatform, form: number) =>
  `/#/form/${form}/allocation/${allocations(platform)[0]!.id}`

/** Counts what was made from now on. */
function newResults(platform: RunningPlatform) {
  // The returned function reads the records anew at each call and leaves out as many as there were
  // at the start: with 4 then and 5 now, it gives the fifth. This holds as long as new results are
  // added at the end and no older one is removed.
  const { formResults } = work(platform)
  const before = formResults.all().length
  return () => formResults.all().slice(before)
}

/**
 * Paths that the storage doesn't hold are dropped, so a length of 1 means that an upload has
 * arrived, not just that an answer names a file.
 */
const storedPhotos = (platform: RunningPlatform, answers: readonly object[]) =>
  answers
    .flatMap((answer) => ('filepaths' in answer ? (answer.filepaths as string[]) : []))
    .filter((path) => platform.storage.has(path))

/** Opens the page anew, as a phone does that had no room for it. */
async function reopen(page: Page) {
  // A reload loses what the page held in memory and keeps what is stored on the device, so what is
  // found afterwards must have been saved.
  await page.reload()
  await expect(page.locator('.main-shell')).toBeVisible()
}

test('a form keeps each answer by itself and is submitted once, with its photo', async ({
  page,
  platform,
}) => {
  const made = newResults(platform)
  await signIn(page, 'mia', { path: forShift(platform, PHOTOS) })
  await place(page).fill('North gate')
  // The next line reads the platform once, without waiting, so the draft must have been saved by
  // then.
  await expect(banner(page)).toHaveText('Changes saved')
  expect(made()).toMatchObject([{ inProgress: true, createdBy: MIA }])
  await reopen(page)
  await expect(place(page)).toHaveValue('North gate')

  // The photo is still missing, so this attempt must be held back.
  await submit(page)
  await expect(page.getByText('Required.')).toBeVisible()
  // The storage takes its time, and the page goes before it has the photo.
  platform.fail({ path: '/storage/', method: 'PUT', delay: 60_000, times: 1 })
  await addPhoto(page)
  await expect(page.getByText('file-upload-')).toBeVisible()
  await expect(page.getByText('Please wait until all files')).toBeVisible()
  // The reload may come only when the device has stored the waiting photo; before that, the photo
  // would be gone with the page.
  await expect
    .poll(async () => JSON.stringify((await stored(page)).forms_multisave))
    .toContain('file-upload-')
  // The held upload ends with the page. Its delay counted for one request only, so a new upload
  // after the reload goes through at once.
  await reopen(page)
  await expect(page.getByText('file-upload-')).toBeVisible()
  await submit(page)
  await expect(page.getByText('Site photos successfully submitted.')).toBeVisible()
  await expect(page).toHaveURL(/#\/(shifts)?$/)
  // `others` must be empty: the draft, the reload and the submission all belong to one result.
  const [result, ...others] = made()
  expect([result!.inProgress, storedPhotos(platform, result!.answers).length, others]).toEqual([false, 1, []])
})

test('the e-mail of a form goes out with it, and a photo that was just chosen', async ({
  page,
  platform,
}) => {
  const made = newResults(platform)
  await signIn(page, 'mia', { path: '/#/forms/forms' })
  await page.getByText('Site photos').click()
  await place(page).fill('North gate')
  await page.getByRole('textbox', { name: 'Email subject' }).fill('Progress')
  await addPhoto(page)
  // The first journey submits this form without any address. Here a subject was given, and the
  // missing recipient holds it back.
  await submit(page)
  await expect(page.getByText('Required.')).toBeVisible()
  await page.getByRole('textbox', { name: 'Send to' }).fill('boss@example.com')
  // The draft is left, and gone on with.
  await goBack(page)
  await page.getByRole('tab', { name: 'In Progress' }).click()
  await page.getByText('Site photos').click()
  await expect(page.getByRole('textbox', { name: 'Send to' })).toHaveValue('boss@example.com')
  await submit(page)
  await expect(page.getByText('Site photos successfully submitted.')).toBeVisible()
  expect(storedPhotos(platform, made()[0]!.answers)).toHaveLength(1)
  expect(platform.outbox.at(-1)).toMatchObject({ to: ['boss@example.com'], subject: 'Progress' })
})

test('who comes second reads the form, and goes on with it when the first has left', async ({
  page,
  platform,
  browser,
  baseURL,
}) => {
  const made = newResults(platform)
  await signIn(page, 'mia', { path: forShift(platform, TALK) })
  await topic(page).fill('Working at heights')
  await expect(banner(page)).toHaveText('Changes saved')
  const { id } = made()[0]!

  // A context of its own has separate storage and a separate session, so Noah counts as a second
  // device. The test has to close it itself.
  const context = await browser.newContext({ baseURL })
  const noah = await context.newPage()
  await signIn(noah, 'noah', { path: `/#/form/${TALK}/inprogress/${id}` })
  await expect(banner(noah)).toContainText('Mia Torres is editing this form.')
  await expect(topic(noah)).toHaveValue('Working at heights')
  await expect(topic(noah)).not.toBeEditable()

  // Nobody hears of the lock any more: what is answered still counts.
  platform.fail({ operation: 'refreshLock', noAnswer: 'unsent' })
  await topic(page).fill('Working at heights, with a harness')
  await expect.poll(() => JSON.stringify(made()[0]!.answers)).toContain('with a harness')
  await goBack(page)
  await expect(page).toHaveURL(/#\/(shifts)?$/)

  // Her last answer and her lock are still on their way to the server.
  await expect(async () => {
    // A click that comes before the lock is released leaves the form read-only, so the click is
    // repeated along with the check.
    await banner(noah).click()
    await expect(topic(noah)).toBeEditable({ timeout: 3000 })
  }).toPass()
  await expect(topic(noah)).toHaveValue('Working at heights, with a harness')
  await topic(noah).fill('Ladders')
  await expect(banner(noah)).toHaveText('Changes saved')
  // The record is still the one Mia made. Her several saves left no versions of their own; only
  // the change of author put her state into `pastVersions`, once.
  expect(made()).toMatchObject([{ id, createdBy: MIA, modifiedBy: 13, pastVersions: [{ createdBy: MIA }] }])
  await context.close()
})

/** Fills in a form on a phone that has no connection. */
async function fillInOffline(page: Page, context: BrowserContext, platform: RunningPlatform) {
  await filesFromTheDevice(context, builtAppFolder)
  await signIn(page, 'mia', { path: forShift(platform, PHOTOS) })
  await page.getByRole('textbox', { name: 'Send to' }).fill('boss@example.com')
  // The address is entered with a connection, the place and the photo without one, so the draft
  // has to keep both together. The context stays offline on return, and the caller decides when to
  // reconnect.
  await context.setOffline(true)
  await place(page).fill('South gate')
  await addPhoto(page)
  await expect(banner(page)).toHaveText('Changes saved')
}

test('a form and its photo wait on the phone for a connection, and for a storage that takes them', async ({
  page,
  platform,
  context,
}) => {
  const made = newResults(platform)
  await fillInOffline(page, context, platform)
  // Still offline: the app, the answers and the photo must all come from the phone.
  await reopen(page)
  await page.getByRole('button', { name: 'Review' }).click()
  await expect(page.getByText('Form Result Details')).toBeVisible()
  await expect(page.getByText('South gate')).toBeVisible()
  await expect(page.getByRole('img', { name: 'Image 1' })).toBeVisible()
  await page.getByRole('button', { name: 'Cancel' }).click()
  await expect(place(page)).toHaveValue('South gate')
  await submit(page)
  await expect(page.getByText('Site photos successfully submitted.')).toBeVisible()

  // Without `times` each upload is refused until `recover` is called, so trying again by itself
  // can't help the app.
  platform.fail({ path: '/storage/', method: 'PUT', status: 403 })
  await context.setOffline(false)
  const failed = page.getByText('1 item failed to sync when you came back online.')
  await expect(failed).toBeVisible()
  // The form waits for its photo. While the storage refuses that, no result may reach the
  // platform, not even an unfinished one.
  expect(made()).toEqual([])

  platform.recover()
  await failed.click()
  await page.getByRole('button', { name: 'Review', exact: true }).click()
  await expect(place(page)).toHaveValue('South gate')
  await submit(page)
  await expect(page.getByText('Site photos successfully submitted.')).toBeVisible()
  await expect(failed).toBeHidden()
  const [result, ...others] = made()
  expect([result!.inProgress, storedPhotos(platform, result!.answers).length, others]).toEqual([false, 1, []])
})

test('what the server refuses is put right with its reason in sight, and is there once', async ({
  page,
  platform,
  context,
}) => {
  const made = newResults(platform)
  await fillInOffline(page, context, platform)
  await submit(page)
  platform.fail({ path: '/form-results', status: 400, message: 'Which gate?' })
  await context.setOffline(false)
  await page.getByText('1 item failed to sync when you came back online.').click()
  await expect(page.getByText('Which gate?')).toBeVisible()
  await page.getByRole('button', { name: 'Review', exact: true }).click()
  await expect(banner(page)).toContainText('Which gate?')
  // The refusal is lifted before anything is typed, because a change can be saved by itself ahead
  // of the submission.
  platform.recover()
  await place(page).fill('Gate 3')
  await submit(page)
  await expect(page.getByText('Site photos successfully submitted.')).toBeVisible()
  await expect(page.getByText('1 item failed to sync')).toBeHidden()
  expect(made()).toHaveLength(1)
  // The empty object accepts any second answer, here the photo's, but the list must still have
  // exactly two.
  expect(made()[0]).toMatchObject({ inProgress: false, answers: [{ value: 'Gate 3' }, {}] })
  expect(platform.outbox).toMatchObject([{ to: ['boss@example.com'] }])
})

test('the phone’s own back button keeps what was typed last, and the photo that was just taken', async ({
  page,
  platform,
}) => {
  const made = newResults(platform)
  await signInOnPhone(page, 'mia', 'android')
  // Another address alone would be a step back.
  await page.goto('about:blank')
  await page.goto(forShift(platform, PHOTOS))
  await expect(place(page)).toBeVisible()
  // So long that the page has gone before the photo is there.
  await page.evaluate(() =>
    recordedPhone.answer('Camera.getPhoto', async () => {
      // The camera answers after 3.5 seconds. Typing and going back must take less than that, or
      // the photo would arrive while the form is still open.
      await new Promise((resolve) => setTimeout(resolve, 3500))
      return { webPath: '/icon.png' }
    }),
  )
  await page.getByRole('button', { name: 'Take a photo' }).click()
  await place(page).fill('West gate')
  await page.evaluate(() => recordedPhone.play('App', 'backButton', {}))
  await expect(page).toHaveURL(/#\/(shifts)?$/)
  // There may be no result yet at the first look, hence the empty list; the poll goes on until the
  // late photo has been stored.
  await expect.poll(() => storedPhotos(platform, made()[0]?.answers ?? []).length).toBe(1)
  expect(made()).toMatchObject([{ answers: [{ value: 'West gate' }, {}] }])
})

/** A colleague on a phone of their own. */
async function openAsNoah(browser: Browser, baseURL: string | undefined, path: string) {
  const page = await (await browser.newContext({ baseURL })).newPage()
  await signIn(page, 'noah', { path })
  return page
}
const showPage = (page: Page, state: 'visible' | 'hidden') =>
  page.evaluate((is) => {
    // `visibilityState` can't be assigned, so a property on the document itself covers the
    // built-in one. It has to be `configurable`, or the second call, with another value, would
    // throw. The event is sent by hand because changing the property triggers none.
    Object.defineProperty(document, 'visibilityState', { value: is, configurable: true })
    document.dispatchEvent(new Event('visibilitychange'))
  }, state)

test('a photo that arrives late takes nothing from a colleague, and what they submit stays submitted', async ({
  page,
  platform,
  browser,
  baseURL,
}) => {
  const made = newResults(platform)
  work(platform).forms.change(PHOTOS, { collaborative: true })
  await signIn(page, 'mia', { path: forShift(platform, PHOTOS) })
  await place(page).fill('North gate')
  await expect(banner(page)).toHaveText('Changes saved')
  // The upload takes 8 seconds, so Mia can leave the form while her photo is still on its way.
  platform.fail({ path: '/storage/', method: 'PUT', delay: 8000, times: 1 })
  await addPhoto(page)
  await expect(page.getByText('file-upload-')).toBeVisible()
  await goBack(page)
  await expect(page).toHaveURL(/#\/(shifts)?$/)

  const path = `/#/form/${PHOTOS}/inprogress/${made()[0]!.id}`
  const noah = await openAsNoah(browser, baseURL, path)
  await expect(async () => {
    await banner(noah).click()
    await expect(place(noah)).toBeEditable({ timeout: 3000 })
  }).toPass()
  await place(noah).fill('North gate, east side')
  await expect(banner(noah)).toHaveText('Changes saved')
  // Noah doesn't leave the form; hiding his page alone must release the lock, and Mia goes on only
  // when it is gone.
  await showPage(noah, 'hidden')
  await expect.poll(() => made()[0]!.lock).toBeNull()

  // Addresses that differ only after the `#` don't load the document again. Going through a blank
  // page starts the app anew.
  await page.goto('about:blank')
  await page.goto(path)
  await expect(place(page)).toHaveValue('North gate, east side')
  await submit(page)
  await expect(page.getByText('Site photos successfully submitted.')).toBeVisible()
  // Noah's page still holds the form as he left it. On coming back it must learn of the submission
  // and neither allow changes nor open the form again on the platform.
  await showPage(noah, 'visible')
  await expect(noah.getByText('This form has now been submitted.')).toBeVisible()
  await expect(place(noah)).not.toBeEditable()
  expect([made().length, made()[0]!.inProgress]).toEqual([1, false])
  expect(storedPhotos(platform, made()[0]!.answers)).toHaveLength(1)
  await noah.context().close()
})

test('a refused change is put right over what a colleague has written since, and found again after a reload', async ({
  page,
  platform,
  context,
}) => {
  await filesFromTheDevice(context, builtAppFolder)
  const made = newResults(platform)
  await signIn(page, 'mia', { path: forShift(platform, TALK) })
  await topic(page).fill('Heights')
  await expect(banner(page)).toHaveText('Changes saved')
  await context.setOffline(true)
  await topic(page).fill('Ladders')
  await expect(banner(page)).toHaveText('Changes saved')
  await goBack(page)
  const refusal = { status: 400, message: 'Which ladders?' }
  // Both ways by which the change could reach the platform refuse it for the same reason.
  platform.fail({ operation: 'addFormResultVersion', ...refusal })
  platform.fail({ path: '/form-results', method: 'PUT', ...refusal })
  await context.setOffline(false)
  await page.getByText('1 item failed to sync when you came back online.').click()
  const { id, answers } = made()[0]!
  const results = [{ field_id: 0, '$type:text': 1, value: 'Cem' }]
  // The colleague's change is written straight into the records: the answer to field 3 is replaced
  // by one that holds "Cem", and the others stay. It is made before `recover`, so that Mia's
  // change can only come after it.
  const others = answers.filter(({ field_id }) => field_id !== 3)
  work(platform).formResults.change(id, {
    answers: [...others, { field_id: 3, '$type:array': 1, results }],
    modifiedBy: 13,
    lock: null,
  })
  platform.recover()
  await page.getByRole('button', { name: 'Review', exact: true }).click()
  // Her refused topic and the colleague's entry must both be there: the two are joined field by
  // field, and neither replaces the whole form.
  await expect(topic(page)).toHaveValue('Ladders')
  await expect(page.locator('input[value="Cem"]')).toBeVisible()
  await reopen(page)
  await expect(topic(page)).toHaveValue('Ladders')
  await submit(page)
  await expect(page.getByText('Toolbox talk successfully submitted.')).toBeVisible()
  await expect.poll(() => made()[0]!.inProgress).toBe(false)
  expect(JSON.stringify(made()[0]!.answers)).toMatch(/Ladders.*Cem/)
})

test('a form that is submitted as it was opened is found again after a reload, with its e-mail', async ({
  page,
  platform,
}) => {
  const made = newResults(platform)
  // The single question isn't marked as required, so the form can be submitted without an answer.
  const form = work(platform).forms.add({
    ...work(platform).forms.need(TALK),
    title: 'Visitors',
    fields: [{ id: 1, type: 'text', question: 'Topic' }],
  })
  await signIn(page, 'mia', { path: forShift(platform, form.id) })
  await expect(topic(page)).toBeVisible()
  await page.getByRole('textbox', { name: 'Send to' }).fill('boss@example.com')
  await page.getByRole('textbox', { name: 'Email subject' }).fill('Today')
  // The address changes once the form has been kept; a reload before that could lose the e-mail.
  await expect(page).toHaveURL(/saved/)
  await reopen(page)
  await expect(page.getByRole('textbox', { name: 'Email subject' })).toHaveValue('Today')
  // The delay of 2 seconds leaves time to reload while the first submission is on its way.
  platform.fail({ path: '/form-results', method: 'POST', delay: 2000, times: 1 })
  await submit(page)
  await expect(page.getByText('Submitting Visitors')).toBeVisible()
  await reopen(page)
  await submit(page)
  await expect(page.getByText('Visitors successfully submitted.')).toBeVisible()
  // The form was submitted twice, before and after the reload, yet there may be one result and one
  // mail.
  expect(made()).toMatchObject([{ inProgress: false }])
  expect(platform.outbox.filter(({ subject }) => subject === 'Today')).toHaveLength(1)
})

test('what is corrected of a submitted form is found again after a reload, over a colleague’s correction', async ({
  page,
  platform,
}) => {
  const made = newResults(platform)
  await signIn(page, 'mia', { path: forShift(platform, TALK) })
  await topic(page).fill('Heights')
  await submit(page)
  await expect(page.getByText('Toolbox talk successfully submitted.')).toBeVisible()
  const { id, answers } = made()[0]!
  await page.goto('about:blank')
  await page.goto(`/#/formresult/${id}`)
  const edit = page.getByRole('button', { name: 'Edit Result' })
  await edit.click()
  await topic(page).fill('Ladders')
  // A correction isn't sent while it is typed but kept on the device, so the reload waits until it
  // is there.
  await expect.poll(async () => JSON.stringify((await stored(page)).form_corrections)).toContain('Ladders')
  const results = [{ field_id: 0, '$type:text': 1, value: 'Cem' }]
  const others = answers.filter(({ field_id }) => field_id !== 3)
  work(platform).formResults.change(id, {
    answers: [...others, { field_id: 3, '$type:array': 1, results }],
    modifiedBy: 13,
  })
  await reopen(page)
  await expect(topic(page)).toHaveValue('Ladders')
  await expect(page.locator('input[value="Cem"]')).toBeVisible()
  await submit(page)
  await page.getByText('OK', { exact: true }).click()
  await expect(page).toHaveURL(/#\/(shifts)?$/)
  // In the answers the topic comes before the colleague's entry, and the pattern relies on that
  // order.
  expect(JSON.stringify(made()[0]!.answers)).toMatch(/Ladders.*Cem/)

  // What was handed in, or given up, does not come back.
  await page.goto('about:blank')
  await page.goto(`/#/formresult/${id}`)
  await edit.click()
  await topic(page).fill('Ropes')
  await goBack(page)
  await page.getByText('Leave', { exact: true }).click()
  await page.goto('about:blank')
  await page.goto(`/#/formresult/${id}`)
  // The button shows that the form opens for reading again and not in the middle of a correction;
  // the topic is the one handed in, not the abandoned "Ropes".
  await expect(edit).toBeVisible()
  await expect(topic(page)).toHaveValue('Ladders')
})
