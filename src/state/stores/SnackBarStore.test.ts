import { expect, test, vi } from 'vitest'
import { SnackBarStoreClass } from './SnackBarStore'

test('each message has its two seconds', () => {
  vi.useFakeTimers()
  const store = new SnackBarStoreClass()
  store.open({ isOpen: true, message: 'first' })
  vi.advanceTimersByTime(1500)
  store.open({ isOpen: true, message: 'second' })
  vi.advanceTimersByTime(1999)
  expect(store.settings).toEqual({ isOpen: true, message: 'second' })
  vi.advanceTimersByTime(1)
  expect(store.settings.isOpen).toBe(false)
  vi.useRealTimers()
})
