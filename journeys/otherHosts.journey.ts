import { execFileSync } from 'node:child_process'
import { test as base, expect } from '@playwright/test'
import { builtApp } from '../local-platform/app-files'
import { startPlatform, type RunningPlatform } from '../local-platform/index'
import { listen } from '../local-platform/server'
import { inTheApp } from './signIn'

const FILES = 'https://files.example'
const FOLDER = '.cache/other-hosts'

/** The page, the services and the files each lie at a host of their own, as with real servers. */
const test = base.extend<{}, { hosts: { app: string; platform: RunningPlatform } }>({
  hosts: [
    async ({}, serve) => {
      let app = ''
      const pages = await listen(0, async (_server, origin) => {
        app = origin
        return [builtApp(FOLDER).handler]
      })
      const platform = await startPlatform({
        port: 0,
        builtAppFolder: false,
        otherHosts: { app, files: FILES },
      })
      platform.takesWriteKeys = false
      const services = ['LOGIN', 'QUERY', 'COMMAND', 'DASHBOARD'] as const
      const addresses = services.map((service) => [
        `VITE_STAGING_${service}_AUS`,
        platform.serviceAddress('aus', service.toLowerCase() as Lowercase<typeof service>),
      ])
      const { origin } = platform
      execFileSync('npx', ['vite', 'build', '--logLevel', 'error', '--outDir', FOLDER], {
        stdio: 'inherit',
        shell: process.platform === 'win32',
        env: {
          ...process.env,
          ...Object.fromEntries(addresses),
          VITE_ENVIRONMENT: 'staging',
          VITE_IDENTITY_SERVER: `${origin}/identity`,
          VITE_FLAGS_URL: `${origin}/flags`,
        },
      })
      await serve({ app, platform })
      await Promise.all([platform.close(), pages.close()])
    },
    { scope: 'worker' },
  ],
})

test('the built app works with servers on other hosts, also when they know no write keys', async ({
  page,
  hosts: { app, platform },
}) => {
  const refused: string[] = []
  page.on('console', (message) => {
    if (/Content Security Policy|CORS policy/.test(message.text())) refused.push(message.text())
  })
  await page.goto(app)
  const [popup] = await Promise.all([
    page.waitForEvent('popup'),
    page.getByRole('button', { name: 'Login', exact: true }).click(),
  ])
  await popup.getByText('Who can sign in here?').click()
  await popup.getByRole('button', { name: 'Mia Torres' }).click()
  await inTheApp(page)

  await page.getByRole('button', { name: 'Confirm' }).first().click()
  await expect(page.getByText('successfully confirmed')).toBeVisible()
  expect(platform.arrived('confirmDailyLogTrackingAllocation')).toHaveLength(1)

  // Only now: while it plays a host, the browser asks no other one what it allows.
  await page.route(`${FILES}/**`, async (route) => {
    const { pathname, search } = new URL(route.request().url())
    await route.fulfill({ response: await route.fetch({ url: platform.origin + pathname + search }) })
  })
  const { url, path } = platform.storage.upload('photos', 'wall.png')
  const status = await page.evaluate(
    (address) => fetch(address, { method: 'PUT', body: new Blob(['x']) }).then((answer) => answer.status),
    url,
  )
  expect(status).toBe(200)
  expect(platform.storage.has(path)).toBe(true)
  const picture = platform.storage.address('demo/wall.png')
  expect(
    await page.evaluate(async (src) => {
      const image = Object.assign(new Image(), { src })
      await image.decode()
      return image.width
    }, picture),
  ).toBeGreaterThan(0)
  const pdf = platform.storage.address('demo/Site plan.pdf')
  expect(await page.evaluate((address) => fetch(address).then(({ ok }) => ok), pdf)).toBe(true)
  expect(refused).toEqual([])
})
