/*
 * Checks the self-playing hint of swipe rows against the real page and storage service: when it
 * starts, when it ends, what is remembered and when it must not play.
 */
import { cleanup, render } from '@testing-library/react'
import { afterEach, expect, test, vi } from 'vitest'
import { storageService } from '#/offline/storageService'
import { SwipeTutorial } from './SwipeTutorial'

afterEach(cleanup)

const seen = () => storageService.getItem('swipe_components_already_seen')
const isHinting = () => document.querySelector('.swipe-row')!.classList.contains('hinting')

test('each kind of row shows once on this device what is behind it', async () => {
  // Just `setTimeout` is faked, so that the 3800 ms of the hint can be skipped.
  vi.useFakeTimers({ toFake: ['setTimeout'] })
  render(
    <>
      <SwipeTutorial right={[]} />
      <SwipeTutorial tutorialID="work" right={[]} />
      <SwipeTutorial tutorialID="asset" right={[]} />
    </>,
  )
  // The first row found is the one without a `tutorialID`: the hint plays on the top row,
  // whichever kind asked for it.
  await vi.waitFor(() => expect(isHinting()).toBe(true))
  expect(await seen()).toBeNull()
  await vi.advanceTimersByTimeAsync(3800)
  vi.useRealTimers()
  expect(isHinting()).toBe(false)
  // Both kinds ended together, and neither record may overwrite the other.
  await vi.waitFor(async () => expect(await seen()).toEqual({ work: true, asset: true }))
  cleanup()

  render(<SwipeTutorial tutorialID="work" right={[]} />)
  // Time for the storage to be read; a hint would have begun by then.
  await new Promise((resolve) => setTimeout(resolve, 50))
  expect(isHinting()).toBe(false)
})

test('a page that is left before its hint begins lets no other page’s row slide aside', async () => {
  render(<SwipeTutorial tutorialID="left" right={[]} />).unmount()
  render(<SwipeTutorial right={[]} />)
  await new Promise((resolve) => setTimeout(resolve, 50))
  expect(isHinting()).toBe(false)
})
