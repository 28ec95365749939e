import type { Figure } from './figure'
import { measureInPage } from './inPage'
import type { ListBench } from './listPage'
import { measureTyping } from './typing'

declare const bench: ListBench

const RECORDS = 20_000

/** A list of the older screens, of which the user has read the first pages. */
export const measure = (): Promise<Figure[]> =>
  measureInPage('scripts/bench/listPage.tsx', async ({ page, open }) => {
    await open()
    await page.evaluate((count) => bench.show(count), RECORDS)
    const cards = page.getByTestId('global-list-card')
    await cards.first().waitFor()
    const place = `a list over ${RECORDS} records`
    // The search itself is the server's.
    const [keystroke] = await measureTyping(page, page.getByRole('textbox'), { place, settled: 2500 })
    return [keystroke!]
  })
