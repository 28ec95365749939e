import type { Page } from '@playwright/test'

/**
 * For the browser whose frames are watched. When a page has little to do, V8 tidies its memory in one go, whatever the page:
 * a long frame by the browser's own clock. What is collected because the app makes it still counts.
 */
export const WITHOUT_TIDYING = ['--js-flags=--no-memory-reducer']

interface Watched {
  /** Milliseconds of every frame that took longer than 50. */
  longFrames: number[]
}

/** Notes the long frames of a page from now on. */
export const watchFrames = (page: Page) =>
  page.evaluate(() => {
    const longFrames: number[] = []
    Object.assign(window, { longFrames })
    new PerformanceObserver((entries) =>
      longFrames.push(...entries.getEntries().map(({ duration }) => duration)),
    ).observe({ type: 'long-animation-frame' })
  })

/** Those that were noted since the last time. */
export const longFrames = (page: Page) =>
  page.evaluate(async () => {
    // The observer is told after the frame.
    await new Promise((resolve) => setTimeout(resolve, 200))
    return (window as unknown as Watched).longFrames.splice(0)
  })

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
