/*
 * Measures the built app as a worker with 400 shifts over 60 days would feel it on a slow phone.
 * It builds the app, serves it from a platform of its own, fills the days and signs in. Then it
 * takes the longest frame while the daily log scrolls, and the median time from a tap to an open
 * timesheet.
 */
import { chromium, type Page } from '@playwright/test'
import { build } from 'vite'
import { signIn } from '../../journeys/signIn'
import { MIA } from '../../journeys/workday'
import { startPlatform, type RunningPlatform } from '../../local-platform'
import { median, type Figure } from './figure'
import { longestFrame, scrollBy, watchFrames } from './longFrames'

const OUTPUT = '.cache/bench/app'
const DAYS = 60
const ALLOCATIONS = 400
/** A cheap phone. */
const PHONE = 4
const RUNS = 9

/** A worker's two months, with several shifts on each day. */
function fillDays({ world }: RunningPlatform): void {
  const work = world.of('ridgeline')
  const [first] = work.allocations.where(({ userId }) => userId === MIA)
  // One of the worker's own shifts is the template. Its id is left out, so that the copies do not
  // carry it.
  const { id: _, ...shift } = work.shifts.need(first!.shiftId)
  // Half of the days lie before today, so the log can be scrolled both ways.
  const start = work
    .now()
    .startOf('day')
    .minus({ days: DAYS / 2 })
  for (let place = 0; place < ALLOCATIONS; place++) {
    // Goes through all the days before it adds a second shift to any. Place 125 is day 5 (125 %
    // 60) in the third round, so it starts at 6 + 2 * 2 = 10:00. The last round starts at 18:00,
    // and with two hours each the added shifts of a day never overlap.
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
    // The clock runs inside the page, so the way between the test process and the browser is not
    // counted.
    const start = performance.now()
    document.querySelector<HTMLElement>('[data-testid="timesheet-status"]')!.click()
    // Looks once per frame until the overview is in the document.
    while (!document.querySelector('.timesheet-page .timesheet-overview'))
      await new Promise(requestAnimationFrame)
    return performance.now() - start
  })

/** The daily log of somebody with much to do, and the way to one of their timesheets. */
export async function measure(): Promise<Figure[]> {
  await build({ logLevel: 'error', build: { outDir: OUTPUT } })
  // Port 0 lets the system choose a free one, and `platform.origin` then tells the page where to
  // go.
  const platform = await startPlatform({ port: 0, builtAppFolder: OUTPUT })
  const browser = await chromium.launch({ executablePath: process.env.CHROMIUM })
  try {
    fillDays(platform)
    const page = await browser.newPage({
      baseURL: platform.origin,
      viewport: { width: 390, height: 844 },
      hasTouch: true,
    })
    await signIn(page, 'mia', { path: '/#/dailyLog' })
    await page.locator('.feed-item .timesheet-card').first().waitFor()
    // What the app brings to the device after a sign-in is no part of this.
    await page.waitForTimeout(45_000)
    const session = await page.context().newCDPSession(page)
    // Slowed only now, so that signing in and the first load run at full speed.
    await session.send('Emulation.setCPUThrottlingRate', { rate: PHONE })
    await watchFrames(page)
    // Goes 50 screens back first and then 100 forward, which passes the starting point and covers
    // both halves of the log.
    for (const screens of [-50, 100]) await scrollBy(page, '.daily-log', screens)
    const scrolling = await longestFrame(page)

    await page.goto('/#/shifts')
    for (let day = 0; day < 3; day++) await page.getByTestId('previousDay').click()
    const times: number[] = []
    for (let run = 0; run < RUNS; run++) {
      await page.getByTestId('timesheet-status').first().waitFor()
      await page.waitForTimeout(1000)
      times.push(await openDetails(page))
      // Each run needs the list again, because the tap has left it for the timesheet.
      await page.goBack()
    }
    return [
      {
        name: `the longest frame over ${DAYS} days with ${ALLOCATIONS} shifts, slowed ${PHONE} times`,
        value: scrolling.app,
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
    // Runs after a failure too, so neither the browser nor the server outlives the measurement.
    await browser.close()
    await platform.close()
  }
}
