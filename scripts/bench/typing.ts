import type { CDPSession, Locator, Page } from '@playwright/test'
import type { Figure } from './figure'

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

/** What typing into a search costs. `settled` is how long its answer may take. */
export async function measureTyping(
  page: Page,
  search: Locator,
  { place, settled = 1000 }: { place: string; settled?: number },
): Promise<Figure[]> {
  const session = await page.context().newCDPSession(page)
  await session.send('Performance.enable', { timeDomain: 'threadTicks' })

  const typeOnce = async () => {
    await search.fill('')
    await page.waitForTimeout(settled)
    const before = await workOf(session)
    await search.pressSequentially(text, { delay: 20 })
    const typed = await workOf(session)
    await page.waitForTimeout(settled)
    return { keystroke: (typed - before) / text.length, search: (await workOf(session)) - typed }
  }
  await typeOnce()
  const work = await typeOnce()
  return [
    {
      name: `a keystroke in ${place}, ${SLOWER} times slower`,
      value: work.keystroke * SLOWER,
      limit: 16,
      unit: ' ms',
    },
    { name: 'its search when the typing pauses', value: work.search * SLOWER, limit: 50, unit: ' ms' },
  ]
}
