import { seeded } from '../../local-platform/seeded'
import type { Figure } from './figure'
import { type Device, measureInPage } from './inPage'
import type { ReplayBench } from './replayPage'

declare const bench: ReplayBench

const CHANGES = 60

/** A worker who turns from tab to tab at random, over a bad connection and with tabs that are loaded anew. */
export const measure = (): Promise<Figure[]> =>
  measureInPage('scripts/bench/replayPage.ts', async ({ platform, openDevice }) => {
    const random = seeded(20270104)
    const token = await platform.tokenOf('ridgeline', 11)
    const { timesheets } = platform.world.of('ridgeline')
    const before = timesheets.all().length
    const load = async ({ open, page }: Device) => {
      await open()
      await page.evaluate((text) => bench.start(text, true), token)
    }
    const first = await openDevice()
    const tabs = [first, await first.openTab()] as const
    for (const tab of tabs) await load(tab)

    const edited: number[] = []
    let longest = 0
    for (let number = 0; number < CHANGES; number++) {
      const device = tabs[random() < 0.5 ? 0 : 1]
      const tab = device.page
      longest = Math.max(longest, await tab.evaluate(() => bench.turnTo()))
      await tab.evaluate(() => bench.connect(true))
      await tab.evaluate((one) => bench.work(one, one + 1), number)
      if (random() < 0.5) edited.push(...(await tab.evaluate(() => bench.edit(2))))
      if (random() < 0.4) {
        const noAnswer = random() < 0.5 ? 'lost' : 'unsent'
        platform.fail({ operation: 'saveDailyLogTimesheet', noAnswer, times: 1 })
        await tab.evaluate(() => bench.connect(true))
        await tab.waitForTimeout(100 * random())
      }
      if (random() < 0.1) await load(device)
    }
    platform.recover()
    const last = first.page
    await last.evaluate(() => bench.turnTo())
    await last.evaluate(() => bench.connect(true))
    await last.waitForFunction(() => bench.unsent() === 0, undefined, { timeout: 120_000 })

    const comments = timesheets
      .all()
      .slice(before)
      .map((timesheet) => timesheet.comments)
    const numbers = new Set(comments.map((text) => parseInt(text)))
    console.log(`two tabs: ${CHANGES} changes, ${edited.length} edits`)
    return [
      { name: 'changes of two tabs lost', value: CHANGES - numbers.size, limit: 0 },
      {
        name: 'edits of two tabs lost',
        value: edited.filter((one) => !comments.includes(`${one}!`)).length,
        limit: 0,
      },
      { name: 'changes of two tabs doubled', value: comments.length - numbers.size, limit: 0 },
      { name: 'longest way to the other tab', value: longest, limit: 1000, unit: ' ms' },
    ]
  })
