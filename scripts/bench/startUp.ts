import { chromium, type Browser, type Page } from '@playwright/test'
import { join } from 'node:path'
import { build } from 'vite'
import { filesFromTheDevice } from '../../journeys/ownFiles'
import { inTheApp, signIn } from '../../journeys/signIn'
import { startPlatform } from '../../local-platform'
import { median, type Figure } from './figure'

const OUTPUT = '.cache/bench'
const RUNS = 15
/** A cheap phone. */
const PHONE = 4

const bare = { folder: `${OUTPUT}/bare-page`, ready: 'ion-button' }
const app = {
  folder: `${OUTPUT}/app`,
  landing: '.login-landing ion-button',
  ready: '.allocation-card-body',
}

/** Start-up against a page that has nothing but the same kit on it. */
export async function measure(): Promise<Figure[]> {
  await build({ logLevel: 'error', build: { outDir: app.folder } })
  // Built as the kit comes, without what our own build leaves out of it.
  await build({
    configFile: false,
    root: 'scripts/bench/bare-page',
    logLevel: 'error',
    build: { outDir: join(process.cwd(), bare.folder), emptyOutDir: true, target: 'es2022' },
  })
  const platform = await startPlatform({ port: 0, builtAppFolder: app.folder })
  const browser = await chromium.launch({ executablePath: process.env.CHROMIUM })
  try {
    const barePage = await newPage(browser, platform.origin)
    await filesFromTheDevice(barePage.context(), bare.folder)
    const bareBytes = await scriptBytes(await barePage.context().newPage(), bare.ready)
    const ownBytes = await scriptBytes(await newPage(browser, platform.origin), app.landing)

    const worker = await newPage(browser, platform.origin)
    await signIn(worker, 'mia')
    await worker.locator(app.ready).first().waitFor()
    await worker.waitForTimeout(5000)
    await filesFromTheDevice(worker.context(), app.folder)
    await worker.context().setOffline(true)
    // The browser forgets to say so once its processor is slowed down.
    await worker.addInitScript(`Object.defineProperty(navigator, 'onLine', { value: false })`)
    await worker.reload()
    await inTheApp(worker)

    const startTimes = async (slowdown: number) => {
      const times = { bare: [] as number[], own: [] as number[] }
      for (let run = 0; run < RUNS; run++) {
        times.bare.push(await startTime(barePage, bare.ready, slowdown))
        times.own.push(await startTime(worker, app.ready, slowdown))
      }
      return { own: median(times.own), bare: median(times.bare) }
    }
    const start = await startTimes(1)
    const onPhone = await startTimes(PHONE)
    console.log(`script: ${kB(ownBytes)} against ${kB(bareBytes)}`)
    console.log(`start: ${against(start)}; slowed ${PHONE} times: ${against(onPhone)}`)
    return [
      { name: 'script before the first screen, times a bare page', value: ownBytes / bareBytes, limit: 1.5 },
      {
        name: 'start without a connection, times a bare page',
        value: start.own / start.bare,
        limit: 1.7,
      },
      {
        name: `the same slowed ${PHONE} times`,
        value: onPhone.own / onPhone.bare,
        limit: 2.5,
      },
    ]
  } finally {
    await browser.close()
    await platform.close()
  }
}

const against = ({ own, bare }: { own: number; bare: number }) =>
  `${own.toFixed(0)} ms against ${bare.toFixed(0)} ms`
const kB = (bytes: number) => `${Math.round(bytes / 1000)} kB`

async function newPage(browser: Browser, baseURL: string) {
  const context = await browser.newContext({ baseURL, viewport: { width: 390, height: 844 }, hasTouch: true })
  return context.newPage()
}

/** What the page loads as script by the time the selector shows. It is closed then: reading along would slow it down. */
async function scriptBytes(page: Page, selector: string) {
  const bodies: Promise<Buffer>[] = []
  page.on('response', (response) => {
    if (response.request().resourceType() === 'script') bodies.push(response.body())
  })
  await page.goto('/')
  await page.locator(selector).first().waitFor()
  page.removeAllListeners('response')
  const bytes = (await Promise.all(bodies)).reduce((total, body) => total + body.length, 0)
  await page.close()
  return bytes
}

/** Milliseconds from the start of the navigation to the frame that shows the selector. */
async function startTime(page: Page, selector: string, slowdown: number) {
  const session = await page.context().newCDPSession(page)
  await session.send('Emulation.setCPUThrottlingRate', { rate: slowdown })
  // A phone starts with nothing open: what a page has to do when it goes is no part of the start.
  await page.goto('about:blank')
  await page.goto('/', { waitUntil: 'commit' })
  const shown = await page.waitForFunction(
    (wanted) => document.querySelector(wanted)?.getBoundingClientRect().height && performance.now(),
    selector,
    { polling: 'raf' },
  )
  const time = Number(await shown.jsonValue())
  await session.detach()
  return time
}
