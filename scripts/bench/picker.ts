import type { CDPSession } from '@playwright/test'
import type { Figure } from './figure'
import { measureInPage } from './inPage'
import type { PickerBench } from './pickerPage'

declare const bench: PickerBench

const RECORDS = 20_000
/** How much slower a cheap phone is. */
const SLOWER = 4
const text = 'harbour 12'

/** The page's own work in milliseconds, whatever else the machine does meanwhile. */
async function workOf(session: CDPSession): Promise<number> {
  const { metrics } = await session.send('Performance.getMetrics')
  const seconds = metrics
    .filter(({ name }) => ['ScriptDuration', 'LayoutDuration', 'RecalcStyleDuration'].includes(name))
    .reduce((sum, { value }) => sum + value, 0)
  return seconds * 1000
}

/** A form's picker over the records on the device. */
export const measure = (): Promise<Figure[]> =>
  measureInPage('scripts/bench/pickerPage.tsx', async ({ page, open }) => {
    await open()
    await page.evaluate((count) => bench.show(count), RECORDS)
    await page.locator('#displayInput-place:enabled').click()
    const search = page.locator('#search-place')
    const session = await page.context().newCDPSession(page)
    await session.send('Performance.enable', { timeDomain: 'threadTicks' })

    const typeOnce = async () => {
      await search.fill('')
      await page.waitForTimeout(1000)
      const before = await workOf(session)
      await search.pressSequentially(text, { delay: 20 })
      const typed = await workOf(session)
      await page.waitForTimeout(1000)
      return { keystroke: (typed - before) / text.length, search: (await workOf(session)) - typed }
    }
    await typeOnce()
    const work = await typeOnce()
    return [
      {
        name: `a keystroke in a picker over ${RECORDS} records, ${SLOWER} times slower`,
        value: work.keystroke * SLOWER,
        limit: 16,
        unit: ' ms',
      },
      {
        name: 'its search when the typing pauses',
        value: work.search * SLOWER,
        limit: 50,
        unit: ' ms',
      },
    ]
  })
