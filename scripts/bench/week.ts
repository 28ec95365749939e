import { chromium } from '@playwright/test'
import { build } from 'vite'
import { signIn } from '../../journeys/signIn'
import { startPlatform, type RunningPlatform } from '../../local-platform'
import type { Figure } from './figure'
import { longestFrame, scrollBy, watchFrames } from './longFrames'

const OUTPUT = '.cache/bench/app'
const OLIVE = 22
const ALLOCATIONS = 400
/** A cheap phone. */
const PHONE = 4

/** Every day of this week has as many shifts. */
function fillWeek(platform: RunningPlatform): void {
  platform.setFlag('increased_legacy_assignment_limit', true, 'harbour')
  const work = platform.world.of('harbour')
  const { id: _, ...shift } = work.shifts.need(
    work.allocations.find(({ userId }) => userId === OLIVE)!.shiftId,
  )
  const monday = work.now().startOf('week')
  for (let place = 0; place < ALLOCATIONS; place++) {
    const from = monday.plus({ days: place % 7 }).set({ hour: 8 })
    const at = (hours: number) => from.plus({ hours }).toISO({ suppressMilliseconds: true })!
    work.allocations.add({
      shiftId: work.shifts.add({ ...shift, startAt: at(0), endAt: at(2) }).id,
      userId: OLIVE,
      assetId: null,
      status: 'confirmed',
      checkIn: null,
      checkOut: null,
    })
  }
}

/** The older design's week of somebody with very much to do. */
export async function measure(): Promise<Figure[]> {
  await build({ logLevel: 'error', build: { outDir: OUTPUT } })
  const platform = await startPlatform({ port: 0, builtAppFolder: OUTPUT })
  const browser = await chromium.launch({ executablePath: process.env.CHROMIUM })
  try {
    const page = await browser.newPage({
      baseURL: platform.origin,
      viewport: { width: 390, height: 844 },
      hasTouch: true,
    })
    await signIn(page, 'olive')
    const entry = page.getByText('Allocations', { exact: true })
    await entry.waitFor()
    // What the app brings to the device after a sign-in is no part of this, nor that the browser clears away after it: half
    // a minute later, once, in a long frame of its own. So the shifts come after it too: of one order and one worker, they
    // would all name each other in the days that are brought.
    await page.waitForTimeout(45_000)
    fillWeek(platform)
    const session = await page.context().newCDPSession(page)
    await session.send('Emulation.setCPUThrottlingRate', { rate: PHONE })
    // To look for something on the page takes longer than the app does: it is found before, and looked for afterwards.
    const found = (await entry.elementHandle())!
    await watchFrames(page)
    await found.evaluate((element) => (element as HTMLElement).click())
    await page.waitForTimeout(5000)
    const opening = await longestFrame(page)
    await page.locator('#scroll-area .card-group .list-card').first().waitFor()
    for (const screens of [-20, 60]) await scrollBy(page, '#scroll-area', screens)
    const scrolling = await longestFrame(page)
    const longest = ({ app }: typeof opening) => ({ value: app, limit: 50, unit: ' ms' })
    return [
      {
        name: `the longest frame that opens ${ALLOCATIONS} shifts, slowed ${PHONE} times`,
        ...longest(opening),
      },
      {
        name: `the longest frame over a week of ${ALLOCATIONS} shifts, slowed ${PHONE} times`,
        ...longest(scrolling),
      },
    ]
  } finally {
    await browser.close()
    await platform.close()
  }
}
