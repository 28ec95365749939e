/*
 * Drives a StripScroller over a bare div and checks which days it reports, and when. Each test
 * starts with day 100 centred and the scroll event of that jump already delivered. From there a
 * test moves scrollLeft itself and calls scrolled, as a browser would, while fake timers run the
 * settling delay and the glide.
 */
import { DateTime } from 'luxon'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { StripScroller } from './StripScroller'

const first = DateTime.local(2026, 1, 1)
const count = 400
const days = {
  count,
  indexOf: (date: DateTime) => Math.round(date.diff(first, 'days').days),
  at: (index: number) => (index >= 0 && index < count ? first.plus({ days: index }) : undefined),
}

/** 390 px wide: the middle of card 100 stands in the middle at this offset. */
const middleOf100 = 100 * 68 - 195 + 34

const onScroll = vi.fn()
const onScrollEnd = vi.fn()
let element: HTMLElement
let scroller: StripScroller

beforeEach(() => {
  vi.useFakeTimers()
  vi.stubGlobal(
    'ResizeObserver',
    class {
      observe() {}
      disconnect() {}
    },
  )
  element = document.createElement('div')
  // The div is never laid out; without this width the scroller falls back to window.innerWidth and
  // middleOf100 no longer fits.
  Object.defineProperty(element, 'clientWidth', { value: 390 })
  scroller = new StripScroller(days, () => undefined)
  scroller.listen({ onScroll, onScrollEnd })
  scroller.attach(element)
  scroller.show(100)
  scroller.scrolled()
})
afterEach(() => {
  vi.useRealTimers()
  vi.clearAllMocks()
})

function scroll(...steps: number[]) {
  for (const step of steps) {
    element.scrollLeft += step
    scroller.scrolled()
  }
}
const ahead = () => onScrollEnd.mock.calls.map(([date]) => days.indexOf(date as DateTime))

test('the strip opens with its day in the middle, and tells nobody', () => {
  vi.advanceTimersByTime(1000)
  expect(element.scrollLeft).toBe(middleOf100)
  expect(onScroll).not.toHaveBeenCalled()
  expect(onScrollEnd).not.toHaveBeenCalled()
})

test('a fling tells once, of the day a screen ahead', () => {
  scroller.touched()
  scroll(60, 60)
  scroller.released()
  scroll(60, 40, 20, 10, 10, 10, 2)
  vi.advanceTimersByTime(49)
  expect(onScrollEnd).not.toHaveBeenCalled()
  vi.advanceTimersByTime(1)
  // The steps add up to 272 px, four cards of 68, so day 104 is centred; a screen is round(390 /
  // 68) = 6 cards more.
  expect(ahead()).toEqual([100 + 4 + 6])
  expect(onScroll.mock.calls.map(([date]) => days.indexOf(date as DateTime))).toEqual([101, 102, 103, 104])
})

test('a fast drag tells when the finger lifts, a slow one at once, backwards too', () => {
  scroller.touched()
  scroll(-40, -40)
  vi.advanceTimersByTime(1000)
  expect(onScrollEnd).not.toHaveBeenCalled()
  scroller.released()
  vi.advanceTimersByTime(50)
  expect(ahead()).toEqual([99 - 6])
  // The finger is still down, but a step of 4 px is within slowStep, so the strip settles without
  // a release.
  scroller.touched()
  scroll(-4)
  vi.advanceTimersByTime(50)
  expect(ahead()).toHaveLength(2)
})

test('a tapped day glides to the middle, and its own choice does not cut that short', () => {
  scroller.glideTo(112, 300)
  // Choosing the day the strip already glides to must return early, or it would jump there at
  // once.
  scroller.show(112)
  vi.advanceTimersByTime(150)
  expect(element.scrollLeft).toBeGreaterThan(middleOf100)
  expect(element.scrollLeft).toBeLessThan(middleOf100 + 12 * 68)
  vi.advanceTimersByTime(200)
  expect(element.scrollLeft).toBe(middleOf100 + 12 * 68)
  scroller.scrolled()
  expect(onScroll).not.toHaveBeenCalled()
})
