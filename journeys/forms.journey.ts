import type { BrowserContext, Page } from '@playwright/test'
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
const photo = { name: 'gate.png', mimeType: 'image/png', buffer: Buffer.from('a picture') }

async function addPhoto(page: Page) {
  const choosing = page.waitForEvent('filechooser')
  await page.getByRole('button', { name: 'Choose from photos' }).click()
  await (await choosing).setFiles(photo)
}

/** The path of a form for Mia's first shift of today. */
const forShift = (platform: RunningPlatform, form: number) =>
  `/#/form/${form}/allocation/${allocations(platform)[0]!.id}`

/** Counts what was made from now on. */
function newResults(platform: RunningPlatform) {
  const { formResults } = work(platform)
  const before = formResults.all().length
  return () => formResults.all().slice(before)
}

const storedPhotos = (platform: RunningPlatform, answers: readonly object[]) =>
  answers
    .flatMap((answer) => ('filepaths' in answer ? (answer.filepaths as string[]) : []))
    .filter((path) => platform.storage.has(path))

/** Opens the page anew, as a phone does that had no room for it. */
async function reopen(page: Page) {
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
  await expect(banner(page)).toHaveText('Changes saved')
  expect(made()).toMatchObject([{ inProgress: true, createdBy: MIA }])
  await reopen(page)
  await expect(place(page)).toHaveValue('North gate')

  await submit(page)
  await expect(page.getByText('Required.')).toBeVisible()
  // The storage takes its time, and the page goes before it has the photo.
  platform.fail({ path: '/storage/', method: 'PUT', delay: 60_000, times: 1 })
  await addPhoto(page)
  await expect(page.getByText('file-upload-')).toBeVisible()
  await expect(page.getByText('Please wait until all files')).toBeVisible()
  await expect
    .poll(async () => JSON.stringify((await stored(page)).forms_multisave))
    .toContain('file-upload-')
  await reopen(page)
  await expect(page.getByText('file-upload-')).toBeVisible()
  await submit(page)
  await expect(page.getByText('Site photos successfully submitted.')).toBeVisible()
  await expect(page).toHaveURL(/#\/(shifts)?$/)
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
    await banner(noah).click()
    await expect(topic(noah)).toBeEditable({ timeout: 3000 })
  }).toPass()
  await expect(topic(noah)).toHaveValue('Working at heights, with a harness')
  await topic(noah).fill('Ladders')
  await expect(banner(noah)).toHaveText('Changes saved')
  expect(made()).toMatchObject([{ id, createdBy: MIA, modifiedBy: 13, pastVersions: [{ createdBy: MIA }] }])
  await context.close()
})

/** Fills in a form on a phone that has no connection. */
async function fillInOffline(page: Page, context: BrowserContext, platform: RunningPlatform) {
  await filesFromTheDevice(context, builtAppFolder)
  await signIn(page, 'mia', { path: forShift(platform, PHOTOS) })
  await page.getByRole('textbox', { name: 'Send to' }).fill('boss@example.com')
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
  await reopen(page)
  await page.getByRole('button', { name: 'Review' }).click()
  await expect(page.getByText('Form Result Details')).toBeVisible()
  await expect(page.getByText('South gate')).toBeVisible()
  await expect(page.getByRole('img', { name: 'Image 1' })).toBeVisible()
  await page.getByRole('button', { name: 'Cancel' }).click()
  await expect(place(page)).toHaveValue('South gate')
  await submit(page)
  await expect(page.getByText('Site photos successfully submitted.')).toBeVisible()

  platform.fail({ path: '/storage/', method: 'PUT', status: 403 })
  await context.setOffline(false)
  const failed = page.getByText('1 item failed to sync when you came back online.')
  await expect(failed).toBeVisible()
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
  platform.recover()
  await place(page).fill('Gate 3')
  await submit(page)
  await expect(page.getByText('Site photos successfully submitted.')).toBeVisible()
  await expect(page.getByText('1 item failed to sync')).toBeHidden()
  expect(made()).toHaveLength(1)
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
      await new Promise((resolve) => setTimeout(resolve, 3500))
      return { webPath: '/icon.png' }
    }),
  )
  await page.getByRole('button', { name: 'Take a photo' }).click()
  await place(page).fill('West gate')
  await page.evaluate(() => recordedPhone.play('App', 'backButton', {}))
  await expect(page).toHaveURL(/#\/(shifts)?$/)
  await expect.poll(() => storedPhotos(platform, made()[0]?.answers ?? []).length).toBe(1)
  expect(made()).toMatchObject([{ answers: [{ value: 'West gate' }, {}] }])
})
