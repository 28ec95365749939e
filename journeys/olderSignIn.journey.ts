/*
 * Takes people into the app on the different paths that the feature flags open: a password, a
 * reset by e-mail, a link with a token, and the identity server's window. Every test sets the
 * flags with takePath before it loads a page, then acts as the user and checks the screen, in
 * places also the requests and mails the platform recorded. To end a session, a test sets isActive
 * to false on the user's record and calls comeBack, upon which the app asks the server again.
 */
import type { Page } from '@playwright/test'
import type { RunningPlatform } from '../local-platform/index'
import { expect, test } from './app'

/**
 * The order counts: takePath switches on a leading part of this list, so a later flag is on only
 * together with those before it.
 */
const pathFlags = ['fusion_auth_login_killswitch', 'tenant_migrated_to_fusion_auth', 'auth_state_machine']

/** The first flags of the three are on, the others off. */
function takePath(platform: RunningPlatform, on: number) {
  // With on = 2 the values are true, true, false; 0 switches all three off and 3 all of them on.
  pathFlags.forEach((name, i) => platform.setFlag(name, i < on))
}

/** At home, as whoever signed in. */
async function atHome(page: Page, name: string) {
  // The picture's alternative text tells who is signed in. The address may end in #/ or #/shifts,
  // as the first page is not the same for all.
  await expect(page.locator('.user-avatar').getByAltText(name)).toBeVisible()
  await expect(page).toHaveURL(/#\/(shifts)?$/)
}

/** To the foreground. */
const comeBack = (page: Page) => page.evaluate(() => document.dispatchEvent(new Event('visibilitychange')))

const confirm = (page: Page) => page.getByRole('button', { name: 'OK' }).click()

/**
 * Leaves the Client ID alone, so it has to be filled in before, by the test or from an earlier
 * try.
 */
async function logIn(page: Page, password: string) {
  await page.getByLabel('Username').fill('mia')
  await page.getByLabel('Password').fill(password)
  await page.getByRole('button', { name: 'Login' }).click()
}

test('with a Client ID, a name and a password', async ({ page, platform }) => {
  takePath(platform, 0)
  await page.goto('/')
  await page.getByRole('button', { name: 'Login' }).click()
  await expect(page.getByText('Please enter your Client ID')).toBeVisible()
  await confirm(page)

  await page.getByLabel('Client ID').fill('ridgeline')
  await logIn(page, 'wrong')
  await expect(page.getByText('Your Client ID, username or password is incorrect')).toBeVisible()
  await confirm(page)

  // An empty answer with status 200 must count as a failure, not as a sign-in. It is given once,
  // so the next try gets through.
  platform.fail({ path: '/login/login', status: 200, body: {}, times: 1 })
  await logIn(page, 'groundtally')
  await expect(page.getByText('There was a problem submitting your request.')).toBeVisible()
  await confirm(page)

  // So short that each check renews the session's token.
  platform.lifetimes.serviceToken = 200
  await logIn(page, 'groundtally')
  await atHome(page, 'Mia Torres')
  await page.reload()
  await atHome(page, 'Mia Torres')

  // The open page learns of this when it comes back to the foreground. The login then still has
  // the Client ID filled in.
  platform.people.user('ridgeline', 11)!.isActive = false
  await comeBack(page)
  await expect(page.getByLabel('Client ID')).toHaveValue('ridgeline')
})

test('whoever is signed out while something is on its way can sign in again, in all tabs', async ({
  page,
  context,
  platform,
}) => {
  takePath(platform, 0)
  platform.lifetimes.serviceToken = 200
  // The platform's own record, kept at hand because the test switches isActive off and on again
  // while the page is open.
  const mia = platform.people.user('ridgeline', 11)!
  await page.goto('/')
  await page.getByLabel('Client ID').fill('ridgeline')
  await logIn(page, 'groundtally')
  await atHome(page, 'Mia Torres')
  // The new query loads the app afresh at this address; a change after the # alone would stay in
  // the running page.
  await page.goto('/?details#/profile/mydetails')
  await page.getByLabel('Mobile').fill('0400 111 111')
  // Held back so that the save is still under way when the session ends. It must not block the
  // next sign-in.
  platform.fail({ operation: 'updateUser', delay: 5000, times: 1 })
  await page.getByRole('button', { name: 'Save', exact: true }).click()
  await expect(page.getByText('Updating details')).toBeVisible()
  mia.isActive = false
  await comeBack(page)
  await expect(page.getByLabel('Client ID')).toHaveValue('ridgeline')

  mia.isActive = true
  // The second tab shares its storage with the first. It is not touched after this, yet has to get
  // in when the first one signs in.
  const other = await context.newPage()
  await other.goto('/')
  await expect(other.getByLabel('Client ID')).toHaveValue('ridgeline')
  await logIn(page, 'groundtally')
  await atHome(page, 'Mia Torres')
  await atHome(other, 'Mia Torres')
})

test('a new password by e-mail, for the region that was picked', async ({ page, platform }) => {
  takePath(platform, 1)
  await page.goto('/')
  await page.getByLabel('Client ID').fill(' Cedarwest ')
  await page.getByRole('button', { name: 'Next' }).click()
  const clientId = page.getByLabel('Client ID', { exact: true })
  // The blanks are cut off and the capital is made small: " Cedarwest " becomes "cedarwest".
  await expect(clientId).toHaveValue('cedarwest')
  await expect(clientId).toBeDisabled()

  await page.getByRole('button', { name: 'Forgot your password?' }).click()
  await expect(page.getByText('Password Reset')).toBeVisible()
  // The login behind the dialog has fields with the same labels, so last() picks those of the
  // dialog.
  await clientId.last().fill('cedarwest')
  await page.getByLabel('Username').last().fill('sam')
  await page.locator('ion-select').last().click()
  await page.getByRole('radio', { name: 'North America' }).click()
  await page.getByRole('button', { name: 'Reset password' }).click()
  await expect(page.getByText('An email has been sent with reset instructions.')).toBeVisible()
  // North America, picked in the dialog, has to show in the path the request went to.
  expect(platform.arrived('requestPasswordReset')[0]!.path).toContain('/services/us/')
  expect(platform.outbox.at(-1)!.to).toEqual(['sam@example.com'])
})

test('by a link, whose token stays nowhere', async ({ page, platform }) => {
  takePath(platform, 0)
  let links = 0
  const follow = async (token: string) => {
    // A page of its own, as when a mail opens the link: also for two tokens of one second, which are the same.
    await page.goto(`/?${++links}#/login/sso/aus/${token}`)
    return token
  }
  // Gathers the console's lines, the content of localStorage and the paths the platform was asked
  // for, to search them all for the token. The listener has to be there before the link opens, or
  // the first lines would be missed.
  const told: string[] = []
  page.on('console', (message) => told.push(message.text()))
  const token = await follow(await platform.tokenOf('ridgeline', 11))
  await atHome(page, 'Mia Torres')
  told.push(await page.evaluate(() => JSON.stringify(localStorage)))
  told.push(...platform.arrived().map(({ path }) => path))
  expect(told.join()).not.toContain(token)

  // One more character makes the token invalid. It is refused, and Mia's session goes on.
  await follow(`${token}x`)
  await expect(page.getByText('Unauthorised')).toBeVisible()
  await confirm(page)
  await atHome(page, 'Mia Torres')

  const question = page.getByText('You are signed in as Mia Torres. Sign in as Sam Okafor instead?')
  // A valid link for someone else doesn't switch users by itself: Cancel keeps Mia, Continue signs
  // Sam in.
  await follow(await platform.tokenOf('ridgeline', 12))
  await expect(question).toBeVisible()
  await page.getByRole('button', { name: 'Cancel' }).click()
  await atHome(page, 'Mia Torres')
  await follow(await platform.tokenOf('ridgeline', 12))
  await expect(question).toBeVisible()
  await page.getByRole('button', { name: 'Continue' }).click()
  await atHome(page, 'Sam Okafor')
  // The history is checked as well, since a step back could bring up an address that still holds a
  // token.
  await page.goBack()
  expect(page.url()).not.toContain('eyJ')

  // Reloaded on the way in.
  await page.goto('/?lost#/login/sso')
  await atHome(page, 'Sam Okafor')
})

/** Types a Client ID and signs in at the identity server's window. */
async function signInAt(page: Page, clientId: string, person: string) {
  await page.getByLabel('Client ID').fill(clientId)
  // The wait for the window starts together with the click, as a window that opened at once could
  // be missed by a later wait.
  const [popup] = await Promise.all([
    page.waitForEvent('popup'),
    page.getByRole('button', { name: 'Next' }).click(),
  ])
  await popup.getByText('Who can sign in here?').click()
  await popup.getByRole('button', { name: person }).click()
  return popup
}

test('at the identity server, for one tenant', async ({ page, platform }) => {
  takePath(platform, 2)
  await page.goto('/')
  await signInAt(page, 'northline', 'Grace Lin')
  await expect(page.getByText('You need to login with Google.')).toBeVisible()
  // A refused try leaves the login usable, so the next Client ID goes into the same page without a
  // reload.
  await signInAt(page, 'harbour', 'Mia Torres')
  await expect(page.getByText('Unable to log into your account.')).toBeVisible()
  await signInAt(page, 'cedarwest', 'Sam Okafor')
  await atHome(page, 'Sam Okafor')
  // Nobody picks a region on this path; the one for cedarwest has to follow from the tenant.
  expect(platform.arrived('getSettings').at(-1)!.path).toContain('/services/us/')
  await page.reload()
  await atHome(page, 'Sam Okafor')
})

test('back in the foreground the tenant is asked again; only a refusal ends the session', async ({
  page,
  platform,
}) => {
  takePath(platform, 2)
  await page.goto('/')
  await signInAt(page, 'ridgeline', 'Mia Torres')
  await atHome(page, 'Mia Torres')

  const asked = () => platform.arrived('/auth/tenant-details').length
  // Counted before comeBack, so that the poll proves a new request. Without it, atHome could pass
  // before the app had asked at all.
  const before = asked()
  // A request that gets no answer is not a refusal, so Mia has to stay signed in.
  platform.fail({ path: '/services/', noAnswer: 'unsent' })
  await comeBack(page)
  await expect.poll(asked).toBeGreaterThan(before)
  platform.recover()
  await atHome(page, 'Mia Torres')

  platform.people.user('ridgeline', 11)!.isActive = false
  await comeBack(page)
  await expect(page.getByText('Unable to log into your account.')).toBeVisible()
})

test('a tenant that asks for a second factor lets nobody in without one', async ({ page, platform }) => {
  takePath(platform, 2)
  // Takes the first six digits in a row from the newest mail, so it has to be called after the
  // code was sent.
  const sentCode = () => /\d{6}/.exec(platform.outbox.at(-1)!.body)![0]
  await page.goto('/')
  await signInAt(page, 'summit', 'Theo Martin')
  await expect(page.getByRole('button', { name: 'Set it up' })).toBeVisible()
  // Whoever can't do that now finds the login again.
  await page.goto('/')
  await signInAt(page, 'summit', 'Theo Martin')
  await page.getByRole('button', { name: 'Set it up' }).click()
  await page.getByLabel('Code').fill(sentCode())
  await page.getByRole('button', { name: 'Turn it on' }).click()
  await page.getByText('Back to the app').click()

  // Setting up the second factor doesn't sign Theo in. He goes through the window again, which now
  // asks for a code from a mail.
  const popup = await signInAt(page, 'summit', 'Theo Martin')
  await popup.getByLabel('Code').fill(sentCode())
  await popup.getByRole('button').first().click()
  await atHome(page, 'Theo Martin')
})

test('a tenant that has changed over takes its people along', async ({ page, platform }) => {
  takePath(platform, 3)
  platform.people.flags.auth_state_machine = false
  await page.goto('/')
  await page.getByLabel('Client ID').fill('ridgeline')
  // Clicked without signInAt, which would wait for a window: here the greeting comes up in the
  // page itself.
  await page.getByRole('button', { name: 'Next' }).click()
  await expect(page.getByText('Hey there!')).toBeVisible()
})
