import type { Page } from '@playwright/test'

/** Draws a line over a pad on which somebody signs: the last one, if not told another. */
export async function drawSignature(page: Page, place = -1) {
  const pad = page.locator('canvas:visible').nth(place)
  await pad.scrollIntoViewIfNeeded()
  const { x, y, width, height } = (await pad.boundingBox())!
  await page.mouse.move(x + width * 0.2, y + height * 0.3)
  await page.mouse.down()
  await page.mouse.move(x + width * 0.8, y + height * 0.7, { steps: 8 })
  await page.mouse.up()
}
