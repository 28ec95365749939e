/*
 * Types into a long form on a slowed page and compares each keystroke with one in a plain input on
 * the same page. Dividing the two medians leaves what the form adds: 5 ms against 4 ms gives 1.25,
 * which is just the limit.
 */
import { median, type Figure } from './figure'
import type { FormBench } from './formPage'
import { measureInPage } from './inPage'

declare const bench: FormBench

const WORDS = 12
/** A cheap phone. */
const PHONE = 4

/**
 * Values of `data-path`: a question at the top level, and a field inside the repeated group
 * `people`.
 */
const fields = { 'a question': '[0]', 'an item': '["people",9,0]' }

/** A tenant's form of 300 questions. */
export const measure = (): Promise<Figure[]> =>
  measureInPage('scripts/bench/formPage.tsx', async ({ page, open }) => {
    await open()
    const session = await page.context().newCDPSession(page)
    await session.send('Emulation.setCPUThrottlingRate', { rate: PHONE })
    const settled = await page.evaluate(() => bench.open())
    console.log(`a form of 300 fields has settled after ${settled.toFixed(0)} ms, slowed ${PHONE} times`)

    const figures: Figure[] = []
    for (const [name, path] of Object.entries(fields)) {
      const times = { own: [] as number[], plain: [] as number[] }
      for (let word = 0; word < WORDS; word++) {
        // Plain and own typing take turns, so a slow spell of the machine touches both. Twelve
        // rounds of eight letters give 96 times each.
        times.plain.push(...(await page.evaluate((at) => bench.type(at, 'concrete', true), path)))
        times.own.push(...(await page.evaluate((at) => bench.type(at, 'concrete', false), path)))
      }
      const [own, plain] = [median(times.own), median(times.plain)]
      console.log(`a keystroke in ${name}: ${own.toFixed(1)} ms, in a plain input ${plain.toFixed(1)} ms`)
      figures.push({
        name: `a keystroke in ${name} of a form of 300 fields, times a plain input`,
        value: own / plain,
        limit: 1.25,
      })
    }
    return figures
  })
