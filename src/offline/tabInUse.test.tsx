/*
 * Loads the tab module anew for each case, with a lock and a channel of the test's own, and opens
 * the tab once. Each row sets whether the tab is visible and whether the lock is held, then checks
 * what openTab answers, whether the tab counts as in use and how often the other tab was asked.
 */
import { beforeEach, expect, test, vi } from 'vitest'

/** Another tab has it, and gives it away as soon as it is asked to. */
let isHeld: boolean
const asked = vi.fn(() => (isHeld = false))

beforeEach(() => {
  asked.mockClear()
  // The module keeps its lock between calls: with the first row's letGo still set, the next
  // openTab would return false at once.
  vi.resetModules()
  vi.stubGlobal(
    'BroadcastChannel',
    class {
      postMessage = asked
    },
  )
  const request = async (_: string, options: LockOptions, take: (lock: unknown) => unknown) =>
    void take(isHeld ? null : options)
  vi.stubGlobal('navigator', Object.assign(Object.create(navigator), { locks: { request } }))
})

test.each([
  { what: 'before the worker’s eyes', visibility: 'visible', held: true, isInUse: true, asks: 1 },
  { what: 'behind another', visibility: 'hidden', held: true, isInUse: false, asks: 0 },
  { what: 'in the background, alone', visibility: 'hidden', held: false, isInUse: true, asks: 0 },
])('a tab that starts $what is in use: $isInUse', async ({ visibility, held, isInUse, asks }) => {
  isHeld = held
  vi.spyOn(document, 'visibilityState', 'get').mockReturnValue(visibility as DocumentVisibilityState)
  const { isTabInUse, openTab } = await import('./tabInUse')
  expect(await openTab()).toBe(held)
  expect([isTabInUse(), asked.mock.calls.length]).toEqual([isInUse, asks])
})
