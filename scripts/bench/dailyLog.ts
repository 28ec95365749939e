import { type Browser, chromium, type Page } from '@playwright/test'
import { build } from 'vite'
import { signIn } from '../../journeys/signIn'
import { MIA } from '../../journeys/workday'
import { startPlatform, type RunningPlatform } from '../../local-platform'
import { median, type Figure } from './figure'
import { longFrames, scrollBy, watchFrames, WITHOUT_TIDYING } from './longFrames'

const OUTPUT = '.cache/bench/app'
const DAYS = 60
const ALLOCATIONS = 400
/** A cheap phone. */
const PHONE = 4
const RUNS = 9
/** Now and then the browser's tidying falls into a frame: what the app does too long shows each time. */
const SCROLLINGS = 3

/** A worker's two months, with several shifts on each day. */
function fillDays({ world }: RunningPlatform): void {
  const work = world.of('ridgeline')
  const [first] = work.allocations.where(({ userId }) => userId === MIA)
  const { id: _, ...shift } = work.shifts.need(first!.shiftId)
  const start = work
    .now()
    .startOf('day')
    .minus({ days: DAYS / 2 })
  for (let place = 0; place < ALLOCATIONS; place++) {
    const from = start.plus({ days: place % DAYS }).set({ hour: 6 + Math.floor(place / DAYS) * 2 })
    const at = (hours: number) => from.plus({ hours }).toISO({ suppressMilliseconds: true })!
    work.allocations.add({
      shiftId: work.shifts.add({ ...shift, startAt: at(0), endAt: at(2) }).id,
      userId: MIA,
      assetId: null,
      status: 'confirmed',
      checkIn: null,
      checkOut: null,
    })
  }
}

/** Milliseconds from a tap on a timesheet to the frame that shows it. */
const openDetails = (page: Page) =>
  page.evaluate(async () => {
    const start = performance.now()
    document.querySelector<HTMLElement>('[data-testid="timesheet-status"]')!.click()
    while (!document.querySelector('.timesheet-page .timesheet-overview'))
      await new Promise(requestAnimationFrame)
    return performance.now() - start
  })

/** The longest frame while a phone that has just signed in scrolls through all days, and the page. */
async function scrollThrough(browser: Browser, baseURL: string) {
  const page = await browser.newPage({ baseURL, viewport: { width: 390, height: 844 }, hasTouch: true })
  await signIn(page, 'mia', { path: '/#/dailyLog' })
  await page.locator('.feed-item .timesheet-card').first().waitFor()
  // What the app brings to the device after a sign-in is no part of this.
  await page.waitForTimeout(15_000)
  const session = await page.context().newCDPSession(page)
  await session.send('Emulation.setCPUThrottlingRate', { rate: PHONE })
  await watchFrames(page)
  for (const screens of [-50, 100]) await scrollBy(page, '.daily-log', screens)
  return { page, longest: Math.max(...(await longFrames(page)), 0) }
}

/** The daily log of somebody with much to do, and the way to one of their timesheets. */
export async function measure(): Promise<Figure[]> {
  await build({ logLevel: 'error', build: { outDir: OUTPUT } })
  const platform = await startPlatform({ port: 0, builtAppFolder: OUTPUT })
  const browser = await chromium.launch({ executablePath: process.env.CHROMIUM, args: WITHOUT_TIDYING })
  try {
    fillDays(platform)
    const scrollings = []
    for (let time = 0; time < SCROLLINGS; time++) {
      await scrollings.at(-1)?.page.close()
      scrollings.push(await scrollThrough(browser, platform.origin))
    }
    const { page } = scrollings.at(-1)!
    const longest = scrollings.map((one) => one.longest)
    console.log(`longest frames of ${SCROLLINGS} scrollings: ${longest.map(Math.round).join(', ')} ms`)

    await page.goto('/#/shifts')
    for (let day = 0; day < 3; day++) await page.getByTestId('previousDay').click()
    const times: number[] = []
    for (let run = 0; run < RUNS; run++) {
      await page.getByTestId('timesheet-status').first().waitFor()
      await page.waitForTimeout(1000)
      times.push(await openDetails(page))
      await page.goBack()
    }
    return [
      {
        name: `the longest frame over ${DAYS} days with ${ALLOCATIONS} shifts, slowed ${PHONE} times`,
        value: median(longest),
        limit: 50,
        unit: ' ms',
      },
      {
        name: `from a tap to the timesheet, slowed ${PHONE} times`,
        value: median(times),
        limit: 150,
        unit: ' ms',
      },
    ]
  } finally {
    await browser.close()
    await platform.close()
  }
}
