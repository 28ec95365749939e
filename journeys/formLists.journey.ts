/*
 * Three journeys go through the lists of forms and results: a submitted form is corrected, a list
 * is found again as it was left, and a form in progress is deleted. They act through the page as
 * one signed-in worker, while `work(platform)` gives direct access to the records, to seed them
 * before signing in or to check them afterwards. The helpers find buttons and fields by their
 * accessible names.
 */
import type { Page } from '@playwright/test'
import { builtAppFolder, expect, test } from './app'
import { filesFromTheDevice } from './ownFiles'
import { pictureFile } from './pictureFile'
import { signIn } from './signIn'
import { allocations, MIA, work } from './workday'

/**
 * Without `exact` a name also matches as part of a longer one, whatever its case, and a click on a
 * locator that finds two buttons throws.
 */
const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true })
const place = (page: Page) => page.getByRole('textbox', { name: 'Location' })

/** As soon as the page before has gone. */
async function goBack(page: Page) {
  // While one page replaces another, both can be in the document, each with its own back button.
  // Waiting for exactly one keeps the click from failing on two matches.
  const back = page.getByTestId('screen-goBack')
  await expect(back).toHaveCount(1)
  await back.click()
}

async function addPhoto(page: Page, name: string) {
  // The wait starts before the click and is awaited after it; started later, it could miss the
  // event.
  const choosing = page.waitForEvent('filechooser')
  await page.getByRole('button', { name: 'Choose from photos' }).click()
  await (await choosing).setFiles(pictureFile(name))
}

test('a form of the day is read again, sent to two people, and corrected with another photo', async ({
  page,
  platform,
}) => {
  const { formResults } = work(platform)
  work(platform).allocations.change(allocations(platform)[0]!.id, { status: 'confirmed' })
  await signIn(page, 'mia')
  await page.getByTestId('other-form').first().click()
  await page.locator('ion-modal').getByText('Site photos').click()
  await place(page).fill('North gate')
  await addPhoto(page, 'gate.png')
  await button(page, 'Submit').click()

  const card = page.getByTestId('formListItem').filter({ hasText: 'Site photos' })
  await expect(card).toContainText('Submitted')
  await card.click()
  await expect(place(page)).toHaveValue('North gate')
  await page.getByPlaceholder('Send to').click()
  const picker = page.getByRole('dialog')
  for (const address of ['ann@example.com', 'office@example.com']) {
    await picker.getByRole('combobox').fill(address)
    await picker.getByText(`Add "${address}"`).click()
  }
  await button(page, 'OK').click()
  await page.getByRole('textbox', { name: 'Email subject' }).fill('The north gate')
  await button(page, 'Send').click()
  await page.getByTestId('store-dialog').getByRole('button', { name: 'OK' }).click()
  await expect(button(page, 'Email sent')).toBeVisible()
  // `toMatchObject` compares the length of arrays too, so this asks for exactly one mail to both
  // addresses, not one for each person.
  expect(platform.outbox).toMatchObject([
    { to: ['ann@example.com', 'office@example.com'], subject: 'The north gate' },
  ])

  // The new version waits for its photo.
  platform.fail({ path: '/storage/', method: 'PUT', delay: 2000, times: 1 })
  await button(page, 'Edit Result').click()
  await place(page).fill('South gate')
  await addPhoto(page, 'fence.png')
  await button(page, 'Submit').click()
  await expect(page.getByText('Form successfully updated.')).toBeVisible()
  const { answers, pastVersions, inProgress } = formResults.all().at(-1)!
  const photos = answers.flatMap(({ filepaths }) => (filepaths as string[] | undefined) ?? [])
  // The length is checked as well because `every` is true for an empty list. The two paths are the
  // first photo and the one added in the correction, and both must have arrived in the storage.
  expect([photos.length, photos.every((path) => platform.storage.has(path))]).toEqual([2, true])
  expect([answers[0]!.value, pastVersions.length, inProgress]).toEqual(['South gate', 1, false])
  await button(page, 'OK').click()
  await expect(card).toBeVisible()
})

test('forms and what was made of them are found again where the worker left them', async ({
  page,
  platform,
}) => {
  const { forms, formResults } = work(platform)
  // The first form serves as a template. Its `id` is taken out so that the thirty copies don't all
  // carry the same one.
  const [{ id: _, ...prestart }] = forms.all() as [ReturnType<typeof forms.need>]
  for (let count = 1; count <= 30; count++) forms.add({ ...prestart, title: `Check ${count}` })
  // Fifteen results, one a day from May 10 to 24, take turns between two forms: odd days get 603,
  // even days 604. 09:00 at +10:00 is still the evening before in UTC, so the days expected below
  // depend on the time zone they are read in.
  for (let day = 10; day <= 24; day++) {
    const at = `2024-05-${day}T09:00:00+10:00`
    formResults.add({
      formId: day % 2 ? 603 : 604,
      allocationId: null,
      orderId: null,
      answers: [],
      inProgress: false,
      createdAt: at,
      createdBy: MIA,
      modifiedAt: at,
      modifiedBy: MIA,
      submittedAt: at,
      pastVersions: [],
      lock: null,
    })
  }
  await signIn(page, 'mia', { path: '/#/forms/forms/' })
  await page.getByText('Loading more forms...').scrollIntoViewIfNeeded()
  await page.getByText('Check 28').click()
  await expect(page.getByText('Form: Check 28')).toBeVisible()
  await goBack(page)
  // `toBeVisible` would also pass for an entry far outside the scrolled area; only
  // `toBeInViewport` shows that the list is back at its old position.
  await expect(page.getByText('Check 28', { exact: true })).toBeInViewport()

  await page.getByPlaceholder('Search').fill('check 3')
  // "check 3" matches "Check 3" and "Check 30".
  await expect(page.getByText('2 forms found')).toBeVisible()
  await page.getByText('Check 30').click()
  await expect(page.getByText('Form: Check 30')).toBeVisible()
  await goBack(page)
  await expect(page.getByText('2 forms found')).toBeVisible()

  await page.getByRole('tab', { name: 'Submitted' }).click()
  await page.getByText('Filter').click()
  await page.getByLabel('From').fill('2024-05-11')
  await page.getByLabel('To').fill('2024-05-23')
  await page.locator('#displayInput-form').click()
  await page.getByRole('option', { name: 'Plant inspection' }).click()
  const cards = page.getByTestId('global-list-card')
  await expect(cards.first()).toContainText('May 23, 2024')
  const oldest = cards.filter({ hasText: 'May 11, 2024' })
  // Further cards may load only when the end of the list is reached, so each try scrolls to the
  // card that is last by then. The short timeout keeps a failed try from using up the time for the
  // next scroll.
  await expect(async () => {
    await cards.last().scrollIntoViewIfNeeded()
    await expect(oldest).toBeInViewport({ timeout: 500 })
  }).toPass()
  // From May 11 to 23 the odd days are 11, 13, 15, 17, 19, 21 and 23, which makes seven; the even
  // days would give six.
  await expect(cards).toHaveCount(7)
  await oldest.click()
  await expect(page.getByText('Before an asset is started')).toBeVisible()
  await goBack(page)
  await expect(cards).toHaveCount(7)
  await expect(oldest).toBeInViewport()
})

test('a form that was begun is marked, gone on with and given up, with and without a connection', async ({
  page,
  platform,
  context,
}) => {
  platform.setFlag('formsEnableNewFormInProgressFlow', true, 'ridgeline')
  await filesFromTheDevice(context, builtAppFolder)
  await signIn(page, 'mia', { path: '/#/forms/forms/' })
  await page.getByText('Site photos', { exact: true }).click()
  await place(page).fill('North gate')
  await expect(page.getByText('Changes saved')).toBeVisible()
  await goBack(page)
  await page.getByText('Site photos', { exact: true }).click()
  await page.getByText('View forms in progress').click()
  const cards = page.getByTestId('global-list-card')
  await expect(cards).toHaveCount(1)
  await expect(cards).toContainText('Form in progress')
  await expect(page.getByLabel('From')).toBeVisible()

  await context.setOffline(true)
  // The date filter needs a connection. Its going also shows that the page has noticed the loss
  // before the draft is opened.
  await expect(page.getByLabel('From')).toBeHidden()
  await cards.filter({ hasText: 'Site photos' }).click()
  await expect(place(page)).toHaveValue('North gate')
  await goBack(page)

  await context.setOffline(false)
  await cards.getByRole('button', { name: 'Delete' }).click()
  await page.getByTestId('store-dialog').getByRole('button', { name: 'OK' }).click()
  await expect(cards).toHaveCount(0)
  // This looks once and doesn't wait, so the card may leave the list only after the platform has
  // deleted the record.
  expect(work(platform).formResults.find(({ formId }) => formId === 605)).toBeUndefined()
})
