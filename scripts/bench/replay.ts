import { seeded } from '../../local-platform/seeded'
import type { ReplayBench } from './replayPage'
import type { Figure } from './figure'
import { measureInPage } from './inPage'
import { spoilConnection } from './spoilConnection'

declare const bench: ReplayBench

const CHANGES = 500

/** Unsent changes over a bad connection, with the app closed in between: none may be lost, none may arrive twice. */
export const measure = async (): Promise<Figure[]> => [
  ...(await replay(true)),
  ...(await replay(false)).map((figure) => ({
    ...figure,
    name: `${figure.name}, at servers without write keys`,
  })),
]

const replay = (takesWriteKeys: boolean): Promise<Figure[]> =>
  measureInPage(
    'scripts/bench/replayPage.ts',
    async ({ page, platform, open }) => {
      const random = seeded(20270101)
      const token = await platform.tokenOf('ridgeline', 11)
      const { timesheets } = platform.world.of('ridgeline')
      const before = timesheets.all().length
      await open()
      await page.evaluate((text) => bench.start(text, true), token)
      await page.evaluate((count) => bench.work(0, count), CHANGES)

      spoilConnection(platform, random)
      let restarts = 0
      const edited: number[] = []
      const began = Date.now()
      while ((await page.evaluate(() => bench.unsent())) > 0) {
        if (Date.now() - began > 300_000) throw new Error('The changes do not get through')
        await page.evaluate(() => bench.connect(true))
        await page.waitForTimeout(100 + 400 * random())
        const chance = random()
        if (chance < 0.2) {
          await open()
          await page.evaluate((text) => bench.start(text, false), token)
          restarts++
        } else {
          await page.evaluate(() => bench.connect(false))
          if (chance < 0.4) edited.push(...(await page.evaluate(() => bench.edit(7))))
        }
      }

      const arrived = timesheets.all().slice(before)
      const comments = new Set(arrived.map((timesheet) => timesheet.comments))
      const numbers = new Set(arrived.map((timesheet) => parseInt(timesheet.comments)))
      console.log(
        `${CHANGES} changes, ${edited.length} edits, ${restarts} restarts, ${((Date.now() - began) / 1000).toFixed(0)} s`,
      )
      return [
        { name: 'changes lost', value: CHANGES - numbers.size, limit: 0 },
        {
          name: 'edits lost',
          value: edited.filter((number) => !comments.has(`${number}!`)).length,
          limit: 0,
        },
        { name: 'changes doubled', value: arrived.length - numbers.size, limit: 0 },
      ]
    },
    { takesWriteKeys },
  )
