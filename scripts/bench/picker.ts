import type { Figure } from './figure'
import { measureInPage } from './inPage'
import type { PickerBench } from './pickerPage'
import { measureTyping } from './typing'

declare const bench: PickerBench

const RECORDS = 20_000

/** A form's picker over the records on the device. */
export const measure = (): Promise<Figure[]> =>
  measureInPage('scripts/bench/pickerPage.tsx', async ({ page, open }) => {
    await open()
    await page.evaluate((count) => bench.show(count), RECORDS)
    await page.locator('#displayInput-place:enabled').click()
    return measureTyping(page, page.locator('#search-place'), { place: `a picker over ${RECORDS} records` })
  })
