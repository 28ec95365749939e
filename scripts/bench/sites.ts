import { chromium } from '@playwright/test'
import { build } from 'vite'
import { signIn } from '../../journeys/signIn'
import { startPlatform } from '../../local-platform'
import { addSites } from '../../local-platform/world'
import type { Figure } from './figure'
import { longestFrame, watchFrames } from './longFrames'

const OUTPUT = '.cache/bench/app'
const SITES = 20_000
/** After a start the lists are brought up to date. */
const SETTLED_MS = 15_000
const STARTS = 3

/**
 * When a page has little to do, V8 tidies its memory in one go, whatever the page: a long frame by the browser's own clock.
 * What is collected because the app makes it still counts.
 */
const WITHOUT_TIDYING = ['--js-flags=--no-memory-reducer']

/** How long nothing answers a tap while the app starts and brings very long lists up to date. */
export async function measure(): Promise<Figure[]> {
  await build({ logLevel: 'error', build: { outDir: OUTPUT } })
  const platform = await startPlatform({ port: 0, builtAppFolder: OUTPUT })
  const browser = await chromium.launch({ executablePath: process.env.CHROMIUM, args: WITHOUT_TIDYING })
  try {
    addSites(platform.world.of('ridgeline'), SITES)
    const page = await browser.newPage({
      baseURL: platform.origin,
      viewport: { width: 390, height: 844 },
      hasTouch: true,
    })
    await signIn(page, 'mia')
    await page.waitForTimeout(SETTLED_MS)
    const longest = []
    for (let start = 0; start < STARTS; start++) {
      await page.reload({ waitUntil: 'commit' })
      await watchFrames(page)
      await page.waitForTimeout(SETTLED_MS)
      longest.push((await longestFrame(page)).whole)
    }
    console.log(`longest frames of ${STARTS} starts: ${longest.map(Math.round).join(', ')} ms`)
    return [
      {
        name: `the longest standstill of a start with ${SITES} sites`,
        value: Math.max(...longest),
        limit: 400,
        unit: ' ms',
      },
    ]
  } finally {
    await browser.close()
    await platform.close()
  }
}
