/*
 * Checks the ways into the app and what keeps, refuses or ends a session. Where the way in is the
 * subject, tests go through the identity server's window with `openSignIn` or `signInAs`; where it
 * is not, `signIn` stores a finished sign-in instead. Trouble is switched on with `platform.fail`
 * and taken away with `platform.recover`, so the order of these calls and the page loads decides
 * which requests are hit. Requests are counted in `platform.requests.arrived`, which is emptied
 * just before the step that is measured.
 */
import { builtAppFolder, expect, test } from './app'
import { filesFromTheDevice } from './ownFiles'
import { keep } from './deviceStorage'
import { inTheApp, loginButton, openSignIn, signIn, signInAs } from './signIn'
import { Visitor } from '../local-platform/identity/visitor'
import { playPhone, type RecordedPhone } from '../src/testing/recording'

test('a worker signs in on a fresh phone and stays signed in', async ({ page }) => {
  await page.goto('/')
  await expect(page.getByText('Hey there!')).toBeVisible()
  const popup = await openSignIn(page)
  await popup.getByLabel('E-mail').fill('mia@example.com')
  await popup.getByLabel('Password').fill('groundtally')
  await popup.getByRole('button', { name: 'Sign in' }).click()
  await inTheApp(page)

  let hasSeenSignIn = false
  // Playwright runs this handler when the button is visible while it waits for an action or an
  // expectation. So a login page that shows up only in passing during the reload is noticed too,
  // where one look at the end would miss it.
  await page.addLocatorHandler(loginButton(page), async () => {
    hasSeenSignIn = true
  })
  await page.reload()
  await inTheApp(page)
  expect(hasSeenSignIn).toBe(false)
  expect(popup.isClosed()).toBe(true)
})

test('whoever works in several tenants picks one, wherever the last user of the phone worked', async ({
  page,
}) => {
  // Browser storage belongs to an origin, so a page of the app is opened before `keep` writes to
  // it. The tenant left there must not answer the question that follows.
  await page.goto('/flags')
  await keep(page, { currentTenantId: 'northline' })
  await page.goto('/')
  await signInAs(page, 'Sam Okafor')
  await expect(page.getByText('Please select your workspace.')).toBeVisible()
  await page.getByText('Cedar West Contracting').click()
  await inTheApp(page)
  // The second load comes straight into the app: the choice was kept and is not asked for again.
  await page.reload()
  await inTheApp(page)
})

test('a login that comes to nothing leads back to the landing page, and the next one to the page that was opened', async ({
  page,
  platform,
}) => {
  const failed = page.getByText('Unable to login.')
  await page.goto('/#/profile/availability')

  // Two ways to give up, closing the window and pressing Cancel, both lead back to the login
  // button without an error message.
  const closed = await openSignIn(page)
  await expect(loginButton(page)).toBeHidden()
  await closed.close()
  await expect(loginButton(page)).toBeVisible()
  const cancelled = await openSignIn(page)
  await cancelled.getByRole('button', { name: 'Cancel' }).click()
  await expect(loginButton(page)).toBeVisible()
  // Looked for only after the landing page is back, when a message about either attempt would have
  // had its chance to appear.
  await expect(failed).toBeHidden()

  // Now the identity server can't be reached. Unlike giving up, this does show the message, and
  // the window is closed without the user doing it.
  platform.fail({ path: '/identity/', noAnswer: 'unsent' })
  const unreachable = await openSignIn(page)
  await expect(failed).toBeVisible()
  await expect(page.getByText('You are offline')).toBeVisible()
  expect(unreachable.isClosed()).toBe(true)

  platform.recover()
  await signInAs(page, 'Mia Torres')
  await inTheApp(page)
  // The page asked for at the start has outlived three attempts that failed.
  await expect(page).toHaveURL(/#\/profile\/availability$/)
})

test.describe('a tenant that does not take the user says why', () => {
  // Makes one test per person, named after the first text; all texts of the entry must be on
  // screen.
  for (const { name, texts } of [
    { name: 'Ivan Petrov', texts: ['Old Quarry is no longer active', 'Please contact your administrator.'] },
    {
      name: 'Grace Lin',
      texts: [
        'Northline Rail requires you to log in with Google.',
        'You have logged in with Password. Please log in with Google.',
      ],
    },
  ])
    test(texts[0]!, async ({ page }) => {
      await page.goto('/')
      await signInAs(page, name)
      for (const text of texts) await expect(page.getByText(text, { exact: true })).toBeVisible()
      // A count of 0 asks for more than being hidden: the shell is not in the document at all.
      await expect(page.locator('.main-shell')).toHaveCount(0)
    })

  test('and takes them once they come as it asks', async ({ page }) => {
    await page.goto('/')
    await signInAs(page, 'Grace Lin')
    await page.getByRole('button', { name: 'Logout' }).click()
    // The same person as in the refused case, but through the provider's button instead of the
    // list, which is the way the tenant demands.
    await signInAs(page, 'Grace Lin', 'Continue with Google')
    await inTheApp(page)
  })

  test('a missing second factor is set up, and then asked for', async ({ page, platform }) => {
    await page.goto('/')
    await signInAs(page, 'Theo Martin')
    await expect(page.getByRole('button', { name: 'Set it up' })).toBeVisible()
    // Whoever can't do that now is not held there.
    await page.goto('/')
    await expect(page.getByRole('button', { name: 'Logout' })).toBeVisible()
    await page.getByText('Summit').click()
    await page.getByRole('button', { name: 'Set it up' }).click()
    // Reads the newest message at every call, so the second use does not repeat an old code. It
    // takes the first six digits in a row and throws if there are none.
    const code = () => /\d{6}/.exec(platform.outbox.at(-1)!.body)![0]
    await page.getByLabel('Code').fill(code())
    await page.getByRole('button', { name: 'Turn it on' }).click()
    await page.getByRole('link', { name: 'Back to the app' }).click()

    // The factor is set up, but this session began without it, so the app still refuses until a
    // new sign-in has asked for the code.
    await expect(page.getByText('Multi-factor authentication required')).toBeVisible()
    await page.getByRole('button', { name: 'Logout' }).click()
    // Done step by step because `signInAs` ends with the choice of the person and does not give
    // back the window, where the code is still to be typed.
    const popup = await openSignIn(page)
    await popup.getByText('Who can sign in here?').click()
    await popup.getByRole('button', { name: 'Theo Martin' }).click()
    await popup.getByLabel('Code').fill(code())
    await popup.getByRole('button', { name: 'Continue' }).click()
    await inTheApp(page)
  })
})

test('without a connection the app opens from what the phone holds, and goes on with it', async ({
  page,
  context,
  platform,
}) => {
  await signIn(page, 'mia')
  await filesFromTheDevice(context, builtAppFolder)
  await context.setOffline(true)
  await page.reload()
  await inTheApp(page)

  // Emptied while still offline, so the 200 below can only belong to a request sent after the
  // connection came back.
  platform.requests.arrived.length = 0
  await context.setOffline(false)
  await expect.poll(() => platform.arrived('getWorkerDayByDate').map(({ status }) => status)).toContain(200)
})

test('a service token near its end is renewed once; only a refusal ends the session', async ({
  page,
  platform,
}) => {
  const refreshes = () => platform.arrived('/login/refresh').length
  const open = async () => {
    // Every start begins with an empty log and a short-lived token. 250 is low enough for the app
    // to renew at once; 3600, set further down, is not.
    platform.requests.arrived.length = 0
    platform.lifetimes.serviceToken = 250
    await page.goto('/')
  }
  await signIn(page, 'mia')

  // Only slows the renewal. For that second the app's other requests have to share the one under
  // way, or the count would rise above 1.
  platform.fail({ path: '/login/refresh', delay: 1000 })
  await open()
  await expect.poll(refreshes).toBe(1)
  // Raised while the first renewal is still held back, so that it brings a token which needs no
  // other.
  platform.lifetimes.serviceToken = 3600
  await expect.poll(() => platform.arrived('getSettings').length).toBe(1)
  await inTheApp(page)
  expect(refreshes()).toBe(1)

  // An error of the server and no answer at all both leave the worker in the app. The count may
  // exceed 1 here, as repeated attempts are allowed.
  for (const trouble of [{ status: 503 }, { noAnswer: 'unsent' as const }]) {
    platform.recover()
    platform.fail({ path: '/login/refresh', ...trouble })
    await open()
    await inTheApp(page)
    expect(refreshes()).toBeGreaterThan(0)
  }

  platform.recover()
  // Else the page that is left may be refused first, and ends the session unseen.
  await page.goto('about:blank')
  // Set only once the old page is gone. A 401 is a refusal, and unlike the two troubles above it
  // ends the session.
  platform.fail({ path: '/login/refresh', status: 401 })
  await open()
  await expect(page.getByText('Your session has expired. Please log in again.')).toBeVisible()
  platform.recover()
  await signInAs(page, 'Mia Torres')
  await inTheApp(page)
})

test('on a phone the system’s browser asks who it is, and the app’s own address brings the answer', async ({
  page,
  platform,
}) => {
  // Has to come before `goto`, so that the recording phone is there when the app starts.
  await page.addInitScript(playPhone)
  // A handle lives as long as the page it came from; a reload in this test would make it useless.
  const phone = await page.goto('/').then(() => page.evaluateHandle('recordedPhone'))
  const opened = () =>
    phone.evaluate((it) => (it as RecordedPhone).callsOf<{ url: string }>('Browser.open').at(-1)?.url)
  await loginButton(page).click()
  await expect.poll(opened).toContain('quorvane-auth')

  // This visitor plays the system's browser outside Playwright: it fetches the form from the
  // address the app opened and sends it in, with the app's own scheme as the place to return to.
  const visitor = Object.assign(new Visitor(platform.origin), { callback: 'quorvane-auth://login' })
  const form = await visitor.open((await opened())!)
  const back = await visitor.submit(form, {
    step: 'password',
    email: 'mia@example.com',
    password: 'groundtally',
  })
  // The answer is a redirect whose `location` is the app's address with the result in it. It is
  // handed over as an `appUrlOpen` event, as the phone's system would do.
  const returnWith = (answer: Response) =>
    phone.evaluate(
      (it, url) => (it as RecordedPhone).play('App', 'appUrlOpen', { url }),
      answer.headers.get('location'),
    )
  await returnWith(back)
  await inTheApp(page)
  // The sign-in lies in the phone's vault, not in the web view's storage.
  expect(
    await phone.evaluate((it) =>
      JSON.stringify((it as RecordedPhone).callsOf('SecureStorage.internalSetItem')),
    ),
  ).toContain('refreshToken')

  // Its own pages forget who it was as well.
  await page.locator('.user-avatar').first().click()
  await page.getByRole('button', { name: 'Log Out' }).click()
  // Until logging out opens its page, `opened` still gives the address of the sign-in, so this
  // wait must precede the next use.
  await expect.poll(opened).toContain('/oauth2/logout')
  await returnWith(await visitor.logOut((await opened())!))
  await expect(loginButton(page)).toBeVisible()
  expect(await visitor.isKnown()).toBe(false)
})
