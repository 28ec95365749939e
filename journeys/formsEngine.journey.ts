/*
 * Fills in a page of form questions in a real browser and compares the JSON that the page shows
 * after saving or sending with what was typed. A worker-wide fixture builds the page with Vite and
 * serves it from the local platform, and a second fixture opens it anew for a test. The helpers
 * find a question by the name of its group, so the tests read like what a user does. The last test
 * goes without the second fixture, because its phone has to be in place before the page loads.
 */
import type { Page } from '@playwright/test'
import { expect, test as base } from '@playwright/test'
import { startPlatform } from '../local-platform/index'
import { playPhone } from '../src/testing/recording'
import { drawSignature } from './drawSignature'

/** The developers' page with a form of every kind of question, built by the rules of the app. */
const test = base.extend<{ form: Page }, { origin: string }>({
  origin: [
    async ({}, serve) => {
      // Vite is loaded when a worker sets this fixture up, not when the tests are merely listed.
      // The build has to be finished before the platform starts to serve its folder.
      const { build } = await import('vite')
      await build({
        logLevel: 'error',
        build: { outDir: '.cache/forms', rolldownOptions: { input: 'forms.html' } },
      })
      // Port 0 lets the system choose a free port, so the address is known only from the started
      // platform.
      const platform = await startPlatform({ port: 0, builtAppFolder: '.cache/forms' })
      // This waits until the worker is through with its tests; the platform closes after that and
      // not under a running test.
      await serve(platform.origin)
      await platform.close()
    },
    { scope: 'worker' },
  ],
  form: async ({ page, origin }, serve) => {
    await page.goto(`${origin}/forms.html`)
    await serve(page)
  },
})

// One build serves them all.
base.describe.configure({ mode: 'default' })

/**
 * The name matches any part of a group's name, in either case: "Hours" also fits "Hours worked".
 * Callers that may meet several matches have to narrow them down.
 */
const question = (page: Page, name: string) => page.getByRole('group', { name })
/**
 * Exact, so that a short name such as "OK" doesn't match a longer one that contains it.
 */
const tap = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).click()

/** Picks from the list that a field opens. */
async function pick(page: Page, name: string, choice: string) {
  // The field is a textbox that opens a dialog. One dialog may be open at a time, and the choice
  // has to match a single text in it, or the click fails for being ambiguous.
  await question(page, name).getByRole('textbox').click()
  await page.getByRole('dialog').getByText(choice).click()
}

/**
 * Waits until the element with the result exists, then reads its text a single time. A text that
 * is no JSON fails the test at this point.
 */
const result = async (page: Page) => JSON.parse((await page.getByTestId('result').textContent())!)

test('a form is the same each time it is saved, opened again, read and sent', async ({ form: page }) => {
  // Takes the first input in page order, which settles names that fit more than one group, such as
  // "Hours".
  const fill = (name: string, text: string) =>
    question(page, name).locator('input, textarea').first().fill(text)
  // The client comes before the project, since a change of client empties the project, as a later
  // test shows.
  await pick(page, 'Client', 'Harbour Civil')
  await pick(page, 'Project', 'Wharf 4')
  await fill('Date', '2027-03-01')
  await fill('Start of work', '07:30')
  await fill('Inspected at', '2027-03-01T09:15')
  await fill('What was done?', 'Poured the slab\nCured it')
  await fill('Loads', '12.5')
  await question(page, 'Shift').getByRole('combobox').selectOption('Night shift')
  await question(page, 'Was anybody hurt?').getByText('Yes').click()
  await fill('Who, and how?', 'Jo, a cut finger')
  await question(page, 'Weather').getByText('Windy').click()
  await pick(page, 'Tags', 'Delay')
  // Tags stay open after a choice, unlike client and project, and need this OK.
  await tap(page, 'OK')
  await fill('Name', 'Ann Lee')
  // A zero is an answer: it has to come out below as the number 0 and not as a gap.
  await fill('Hours', '0')
  await fill('Tickets', 'HR-201')
  await question(page, 'Chainage').getByLabel('From', { exact: true }).fill('12.5')
  await question(page, 'Chainage').getByLabel('To', { exact: true }).fill('40')
  await question(page, 'Hours worked').getByLabel('From *').fill('2026-03-01T07:00')
  await question(page, 'Hours worked').getByLabel('To *').fill('2026-03-01T15:30')
  await question(page, 'Hours worked').getByLabel('Break time').selectOption('30 minutes')
  // From 07:00 to 15:30 are 510 minutes; less the break of 30 they make 480, which is 8 h. The
  // result holds the same total in minutes.
  await expect(question(page, 'Hours worked').getByLabel('Total time')).toHaveValue('8 h')
  await question(page, 'Days on site').getByText('Mon').click()
  await question(page, 'Pictures').getByRole('button', { name: 'Take a photo' }).click()
  await expect(question(page, 'Pictures').getByText('site.png')).toBeVisible()
  await question(page, 'Signature').getByRole('button', { name: 'Tap to sign' }).click()
  await drawSignature(page)

  await tap(page, 'Save')
  const saved = await result(page)
  // Gives undefined for an id that has no entry, and the comparison that follows then fails.
  const entry = (id: number) =>
    saved.result_data.find(({ field_id }: { field_id: number }) => field_id === id)
  expect(saved).toMatchObject({
    form: { id: 77 },
    client: { id: 1, label: 'Harbour Civil' },
    project: { id: 2, label: 'Wharf 4' },
  })
  // Looked up by id, so their order in result_data doesn't matter. The typed "12.5" becomes a
  // number, the dropdown gives its key "night" instead of the label "Night shift", and an empty
  // text keeps its entry.
  expect([2, 3, 4, 5, 7, 8, 9, 11].map(entry)).toEqual([
    { field_id: 2, '$type:date': 1, value: '2027-03-01' },
    { field_id: 3, '$type:time': 1, value: '07:30' },
    { field_id: 4, '$type:datetime': 1, value: '2027-03-01T09:15' },
    { field_id: 5, '$type:text': 1, value: '' },
    { field_id: 7, '$type:number': 1, value: 12.5 },
    { field_id: 8, '$type:dropdown': 1, value: 'night' },
    { field_id: 9, '$type:radio': 1, value: 'Yes', other: '' },
    { field_id: 11, '$type:checkbox': 1, value: ['Windy'], other: '' },
  ])
  // One person as the result nests it: a group within the list of people, with a list of tickets
  // of its own. The entries of both lists are numbered from 0 in field_id.
  const person = [
    { field_id: 'name', '$type:text': 1, value: 'Ann Lee' },
    { field_id: 'hours', '$type:number': 1, value: 0 },
    {
      field_id: 'tickets',
      '$type:array': 1,
      results: [{ field_id: 0, '$type:text': 1, value: 'HR-201' }],
    },
  ]
  expect(entry(13).results[1]).toEqual({
    field_id: 'people',
    '$type:array': 1,
    results: [{ field_id: 0, '$type:fieldgroup': 1, results: person }],
  })
  // 40 less 12.5 is 27.5; the unit stands both in the formatted text and by itself.
  expect(entry(14).calculation).toEqual({ type: 'difference', value: 27.5, formatted: '27.5 m', units: 'm' })
  expect(entry(17)).toMatchObject({ '$type:shift': 1, break_time: 30, total_time: 480 })
  expect(entry(19)).toMatchObject({ filenames: ['site.png'], filepaths: ['forms/site.png'] })
  // At least 100 characters have to follow the prefix, so a picture without content would not
  // pass.
  expect(entry(21).attachment).toMatch(/^data:image\/png;base64,.{100}/)

  // The round trip: the saved answers are loaded into the form and saved untouched, and the result
  // has to equal the first one in full.
  await tap(page, 'Open again')
  await expect(question(page, 'Who, and how?').getByRole('textbox')).toHaveValue('Jo, a cut finger')
  await tap(page, 'Save')
  expect(await result(page)).toEqual(saved)

  // Read-only, the client is still a textbox with its value, while the signature is a picture and
  // Save is gone.
  await tap(page, 'Only read')
  await expect(question(page, 'Signature').getByRole('img')).toBeVisible()
  await expect(page.getByRole('button', { name: 'Save' })).toBeHidden()
  await expect(question(page, 'Client').getByRole('textbox')).toHaveValue('Harbour Civil')

  // Submit is reached by opening the form for editing again. What is sent has to equal what was
  // saved.
  await tap(page, 'Open again')
  await tap(page, 'Submit')
  await expect(page.getByText('Sent', { exact: true })).toBeVisible()
  expect(await result(page)).toEqual(saved)
})

test('a form with a gap in the second person is not sent, and shows the gap', async ({ form: page }) => {
  await pick(page, 'Client', 'Teal Creek Quarry')
  await question(page, 'Date').locator('input').fill('2027-03-01')
  // Without exact, "No" would fit any text with these two letters in a row.
  await question(page, 'Was anybody hurt?').getByText('No', { exact: true }).click()
  // Filled in before a second person is added, while just one textbox answers to this name.
  await question(page, 'Name').getByRole('textbox').fill('Ann Lee')
  await page.locator('.add-new-button', { hasText: 'Add a person' }).click()
  const second = page.getByRole('region', { name: 'Answer 2' })
  // Hours without a name: the second person is begun, so the missing name is a gap.
  await second.getByLabel('Hours').getByRole('spinbutton').fill('8')
  // Folds up the second person and then the whole crew. The gap now lies within two closed
  // sections, which Submit has to open before it can show it.
  await second.getByRole('button', { name: 'Answer 2' }).first().click()
  const crew = page.getByRole('region', { name: 'The crew' })
  await crew.getByRole('button', { name: 'The crew' }).first().click()
  await expect(second).toBeHidden()

  await tap(page, 'Submit')
  const gap = second.getByRole('group', { name: 'Name' })
  // Being in the page is not enough: the message has to be scrolled to where the user sees it.
  await expect(gap.getByText('Required.')).toBeInViewport()
  await expect(page.getByTestId('result')).toBeHidden()

  // The message goes as soon as the gap is filled, without another Submit.
  await gap.getByRole('textbox').fill('Jo Sand')
  await expect(gap.getByText('Required.')).toBeHidden()
  await tap(page, 'Submit')
  await expect(page.getByText('Sent', { exact: true })).toBeVisible()
})

test('the second person’s role is picked with a tap on its name, too', async ({ form: page }) => {
  await page.locator('.add-new-button', { hasText: 'Add a person' }).click()
  const role = page.getByRole('region', { name: 'Answer 2' }).getByRole('group', { name: 'Role' })
  // The second round starts from a role that is already chosen, so it also shows that a new choice
  // replaces the old one.
  for (const choice of ['Paving', 'Excavation']) {
    // As soon as it stands still.
    await role.getByRole('textbox').click({ trial: true })
    // A raw mouse click neither scrolls nor waits; the trial click before it has done both. Five
    // pixels in from the corner lies on the label and not on the field.
    const { x, y } = (await role.locator('label').boundingBox())!
    await page.mouse.click(x + 5, y + 5)
    await page.getByRole('dialog').getByText(choice).click()
    // The dialog has to be gone before the next round, or it could catch the next click.
    await expect(page.getByRole('dialog')).toBeHidden()
    await expect(role.getByRole('textbox')).toHaveValue(choice)
  }
})

test('with the keys alone a record is picked, or left, and the next question reached', async ({
  form: page,
}) => {
  const client = question(page, 'Client').getByRole('textbox')
  const dialog = page.getByRole('dialog')
  // Calling focus doesn't wait for a field to be enabled, and a disabled one would not take the
  // focus.
  await expect(client).toBeEnabled()
  await client.focus()
  // Focus alone has opened the dialog. Escape has to give the focus back to the field without
  // opening it once more; Enter then opens it on purpose.
  await dialog.getByRole('combobox').press('Escape')
  await expect(client).toBeFocused()
  await client.press('Enter')
  await dialog.getByRole('combobox').press('ArrowDown')
  await page.keyboard.press('Enter')
  await expect(dialog).toBeHidden()
  await expect(client).toHaveValue('Harbour Civil')
  // With a client chosen, the next stop after the field is what empties it. Enter there clears the
  // value and returns the focus to the field.
  await page.keyboard.press('Tab')
  await page.keyboard.press('Enter')
  await expect(client).toHaveValue('')
  await expect(client).toBeFocused()
  // With the field empty that stop is gone, so a single Tab gets to the date.
  await page.keyboard.press('Tab')
  await expect(question(page, 'Date').locator('input')).toBeFocused()
})

test('another client empties the project and offers its own; the newest text alone finds something', async ({
  form: page,
}) => {
  const project = question(page, 'Project').getByRole('textbox')
  await pick(page, 'Client', 'Harbour Civil')
  await pick(page, 'Project', 'Wharf 4')
  await pick(page, 'Client', 'Ridgeline Roads')
  await expect(project).toHaveValue('')

  await project.click()
  const dialog = page.getByRole('dialog')
  // A list of texts checks number and order too, so no project of the former client may be left.
  await expect(dialog.getByRole('option')).toHaveText(['Northern bypass', 'Wharf road'])
  const search = dialog.getByRole('combobox')
  // The answer to the first letter comes after that to the whole word.
  await search.fill('n')
  // Long enough for the search for "n" to be on its way before the text changes.
  await page.waitForTimeout(400)
  await search.fill('wharf')
  await expect(dialog.getByRole('option')).toHaveText(['Wharf road'])
  // The right option is there at once, so the check before this one proves little. The pause lets
  // the late answer to "n" arrive, and it must not replace the newer one.
  await page.waitForTimeout(1000)
  await expect(dialog.getByRole('option')).toHaveText(['Wharf road'])
  await dialog.getByRole('option').click()
  await expect(project).toHaveValue('Wharf road')
})

test('a form waits for its slowest file, and loses none that was refused', async ({ form: page }) => {
  const files = question(page, 'Files')
  const choose = async (...names: string[]) => {
    // Waiting starts before the click, or the chooser could open unnoticed.
    const chooser = page.waitForEvent('filechooser')
    await files.getByRole('button', { name: 'Upload a file' }).click()
    const chosen = names.map((name) => ({ name, mimeType: 'text/plain', buffer: Buffer.from(name) }))
    await (await chooser).setFiles(chosen)
  }
  await choose('plan.txt', 'slow.txt', 'refused.txt')
  const submit = page.getByRole('button', { name: 'Submit' })
  await expect(submit).toBeDisabled()
  // Still off after a second: neither the slow file nor the refused one may be left behind by an
  // early Submit.
  await page.waitForTimeout(1000)
  await expect(submit).toBeDisabled()

  const dialog = page.getByRole('dialog')
  await expect(dialog).toContainText('refused.txt')
  await expect(dialog).toContainText('The server refused the file')
  await dialog.getByRole('button', { name: 'Retry' }).click()
  await expect(dialog).toBeHidden()
  await expect(submit).toBeEnabled()
  await tap(page, 'Save')
  const { result_data } = await result(page)
  // The paths keep the order in which the files were chosen, though the refused one arrived after
  // a retry.
  expect(result_data.find(({ field_id }: { field_id: number }) => field_id === 20).filepaths).toEqual([
    'forms/plan.txt',
    'forms/slow.txt',
    'forms/refused.txt',
  ])
})

test('on a phone, back closes what a field has lifted over the page, and the keyboard covers no typing', async ({
  page,
  origin,
}) => {
  // The played phone has to be there before the page's own scripts run, hence before goto.
  await page.addInitScript(playPhone, { platform: 'android' as const })
  await page.goto(`${origin}/forms.html`)
  const back = () => page.evaluate(() => recordedPhone.play('App', 'backButton'))
  const timesLeft = () => page.evaluate(() => recordedPhone.callsOf('App.minimizeApp').length)

  await question(page, 'Client').getByRole('textbox').click()
  await expect(page.getByRole('dialog')).toBeVisible()
  await back()
  await expect(page.getByRole('dialog')).toBeHidden()
  // The first back was used up by the dialog. With nothing left open, the second one minimizes the
  // app, and the count goes from 0 to 1.
  expect(await timesLeft()).toBe(0)
  await back()
  await expect.poll(timesLeft).toBe(1)

  const loads = question(page, 'Loads').getByRole('spinbutton')
  await loads.scrollIntoViewIfNeeded()
  await loads.click()
  // The smaller window stands for the room that the keyboard takes. The field has to be out of
  // view first, or the last check would prove nothing.
  await page.setViewportSize({ width: 390, height: 420 })
  await expect(loads).not.toBeInViewport()
  // The event that the keyboard is up makes the page scroll the field into view, and ratio 1 asks
  // for the whole of it.
  await page.evaluate(() => recordedPhone.play('Keyboard', 'keyboardDidShow'))
  await expect(loads).toBeInViewport({ ratio: 1 })
})
