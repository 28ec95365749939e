import type { Page } from '@playwright/test'

/** Milliseconds of a frame above 50. */
interface LongFrame {
  whole: number
  /** Without what the browser does by itself, which falls where it will, and without waiting. */
  app: number
}

/** How the browser tells of one; the types of the page lack it. */
interface FrameEntry extends PerformanceEntry {
  /** 0 when nothing was drawn. */
  renderStart: number
  scripts: PerformanceEntry[]
}

/** Notes the long frames of a page from now on. */
export const watchFrames = (page: Page) =>
  page.evaluate(() => {
    const longFrames: LongFrame[] = []
    Object.assign(window, { longFrames })
    new PerformanceObserver((entries) => {
      for (const { startTime, duration, renderStart, scripts } of entries.getEntries() as FrameEntry[]) {
        const end = startTime + duration
        const drawnAt = renderStart || end
        const before = scripts.filter((script) => script.startTime < drawnAt)
        const app = before.reduce((sum, script) => sum + script.duration, end - drawnAt)
        longFrames.push({ whole: duration, app })
      }
    }).observe({ type: 'long-animation-frame' })
  })

/** The longest of those that were noted since the last time. */
export async function longestFrame(page: Page): Promise<LongFrame> {
  // The observer is told after the frame.
  await page.waitForTimeout(200)
  const frames = await page.evaluate(() =>
    (window as unknown as { longFrames: LongFrame[] }).longFrames.splice(0),
  )
  const longest = (part: keyof LongFrame) => Math.max(...frames.map((frame) => frame[part]), 0)
  return { whole: longest('whole'), app: longest('app') }
}

/** Scrolls as a thumb does, by so many screens. */
export const scrollBy = (page: Page, list: string, screens: number) =>
  page.evaluate(
    async ([list, screens]) => {
      const element = document.querySelector(list)!
      for (let frame = 0; frame < Math.abs(screens) * 20; frame++) {
        await new Promise(requestAnimationFrame)
        element.scrollTop += (Math.sign(screens) * element.clientHeight) / 20
      }
    },
    [list, screens] as const,
  )
