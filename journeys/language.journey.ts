/*
 * Walks through the login, the menu, My Day and the profile and looks for English lines that have
 * a Spanish text of their own. The expected texts come from the app's and the platform's own
 * tables of strings, so they needn't be listed. One test chooses the language at the login, the
 * other takes it from the account.
 */
import type { Page } from '@playwright/test'
import { bundles } from '../local-platform/query/translations'
import { englishStrings } from '../src/foundation/texts/english'
import { Translator } from '../src/foundation/texts/TranslatorClass'
import { expect, test } from './app'
import { inTheApp, signIn } from './signIn'

const english = new Translator({ strings: englishStrings })
/**
 * Keys without a Spanish text, or with the same word in both languages, don't count: they can't
 * show that a translation was missed.
 */
const isOther = (key: string) => bundles.Spanish[key] && bundles.Spanish[key] !== englishStrings[key]
const englishTexts = new Set(
  Object.keys(englishStrings)
    .filter(isOther)
    .map((key) => english.t(key)),
)

/** The texts on screen that are English ones, though there are Spanish ones for them. */
async function leftInEnglish(page: Page): Promise<string[]> {
  const text = await page.locator('body').innerText()
  // Compares whole lines, so an English word within a longer line goes unnoticed.
  return text.split('\n').filter((line) => englishTexts.has(line.trim()))
}

/** My Day, the menu and the profile, each without a word of English. */
async function lookAround(page: Page) {
  const open = async (testId: string, text: string) => {
    await page.getByTestId(testId).click()
    // The Spanish text has to be there first, or the search could run on the screen before.
    await expect(page.getByText(text, { exact: true }).first()).toBeVisible()
    expect(await leftInEnglish(page)).toEqual([])
  }
  await open('menu-button', 'Trabajar sin conexión')
  await open('home-button', 'Total del día')
  await page.locator('.user-avatar').first().click()
  await expect(page.getByText('Datos personales', { exact: true })).toBeVisible()
  expect(await leftInEnglish(page)).toEqual([])
}

test.use({ locale: 'fr-FR' })

test('the login is French until the worker chooses Spanish, and so is the app then', async ({
  page,
  platform,
}) => {
  platform.setFlag('fusion_auth_login_killswitch', false)
  platform.setSetting(
    'ridgeline',
    'language_bundle',
    JSON.stringify({ Dockets: 'Partes', dockets: 'partes' }),
  )
  await page.goto('/')
  await page.getByLabel('ID client').fill('ridgeline')
  await page.getByLabel("Nom d'utilisateur").fill('mia')
  await page.locator('ion-select').first().click()
  await page.getByRole('radio', { name: 'Español' }).click()
  // Changing the language keeps what was typed.
  await expect(page.getByLabel('Nombre de usuario')).toHaveValue('mia')
  expect(await leftInEnglish(page)).toEqual([])

  await page.getByLabel('Contraseña').fill('groundtally')
  await page.getByRole('button', { name: 'Iniciar' }).click()
  await lookAround(page)
  // Back from the profile, where lookAround ends, to a screen with the menu.
  await page.goBack()
  await page.getByTestId('menu-button').click()
  // The tenant's own word.
  await expect(page.getByText('Suba y envíe sus partes.')).toBeVisible()
})

test('the phone’s language gives way to that of the account, also without a connection', async ({
  page,
  platform,
}) => {
  await page.goto('/')
  await expect(page.getByText('Bienvenue sur')).toBeVisible()
  const account = platform.people.accounts.find(({ fullName }) => fullName === 'Mia Torres')!
  // Set before the sign-in, which is when the account's language reaches the app.
  account.preferredLanguages = ['es']
  await signIn(page, 'mia')
  await expect(page.getByText('Total del día')).toBeVisible()
  // From now on calls to the services fail, so after the reload the Spanish texts have to come
  // from the device.
  platform.fail({ path: '/services/', noAnswer: 'unsent' })
  await page.reload()
  await inTheApp(page)
  await lookAround(page)
})
