import { act, renderHook } from '@testing-library/react'
import { DateTime } from 'luxon'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { elapsedText, useTimer } from './useTimer'

beforeEach(() => {
  vi.useFakeTimers({ now: DateTime.fromISO('2026-05-04T07:00:05').toMillis() })
})
afterEach(() => {
  vi.useRealTimers()
})

test.each([
  [5_999, '0:00:05'],
  [3_909_000, '1:05:09'],
  [90_061_000, '25:01:01'],
  [-1_000, '0:00:00'],
])('%d ms are %s', (milliseconds, text) => expect(elapsedText(milliseconds)).toBe(text))

test('ticks only while it runs, and for the newest start', () => {
  const { result, rerender, unmount } = renderHook((props) => useTimer(props), {
    initialProps: { startAt: DateTime.fromISO('2026-05-04T07:00:00'), autoRun: false },
  })
  const pass = () => act(() => vi.advanceTimersByTime(2000))
  pass()
  expect(result.current.diff).toBe('0:00:05')
  act(() => result.current.startTimer())
  pass()
  expect(result.current.diff).toBe('0:00:09')

  rerender({ startAt: DateTime.fromISO('2026-05-04T06:00:00'), autoRun: true })
  expect(result.current.diff).toBe('1:00:09')
  pass()
  expect(result.current.diff).toBe('1:00:11')
  unmount()
  expect(vi.getTimerCount()).toBe(0)
})
