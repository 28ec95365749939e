/*
 * Measures the app's cache with 20,000 sites in it: how long a search takes per keystroke, and how
 * long a restore takes compared with parsing the same text. The work itself is done by `bench`
 * inside the page, and this side prepares the data, slows the processor and takes medians.
 */
import { addSites } from '../../local-platform/world'
import type { CacheBench } from './cachePage'
import { median, type Figure } from './figure'
import { measureInPage } from './inPage'

declare const bench: CacheBench

const SITES = 20_000
const RUNS = 7

/** The reference lists and the cache that they lie in, on a cheap phone. */
export const measure = (): Promise<Figure[]> =>
  measureInPage('scripts/bench/cachePage.ts', async ({ page, platform, open }) => {
    // The sites must be at the platform before the page signs in and fetches.
    addSites(platform.world.of('ridgeline'), SITES)
    await open()
    await page.evaluate((token) => bench.signIn(token), await platform.tokenOf('ridgeline', 11))

    const session = await page.context().newCDPSession(page)
    await session.send('Emulation.setCPUThrottlingRate', { rate: 4 })
    // A warm-up, whose times are dropped.
    await page.evaluate(() => bench.type('bridge'))
    const keystrokes = await page.evaluate(() => bench.type('teal creek'))
    // Restoring is measured as a ratio, so it runs at full speed.
    await session.send('Emulation.setCPUThrottlingRate', { rate: 1 })

    const size = await page.evaluate(() => bench.save())
    const restores = []
    for (let run = 0; run < RUNS; run++) restores.push(await page.evaluate(() => bench.restore()))
    return [
      {
        name: `a keystroke over ${SITES} sites, slowed 4 times`,
        value: median(keystrokes),
        limit: 16,
        unit: ' ms',
      },
      {
        name: `restoring a cache of ${(size / 1e6).toFixed(1)} MB, times JSON.parse`,
        value: median(restores),
        limit: 3,
      },
    ]
  })
