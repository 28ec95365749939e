/*
 * Drives the hook through status changes and the dialog's appearance under fake timers, to pin
 * down two spans: 1500 ms on screen before a result shows, and 800 ms of success before the
 * hand-back.
 */
import { act, cleanup, renderHook } from '@testing-library/react'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { DialogStatus } from './DialogStatus'
import { useHeldStatus } from './useHeldStatus'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => {
  cleanup()
  vi.useRealTimers()
})

/**
 * `rerender` plays the operation's new status; `shown` and `dialog` read the latest render each
 * time, so they stay right after it.
 */
function open(status: DialogStatus) {
  const onSuccess = vi.fn()
  const { result, rerender } = renderHook((now: DialogStatus) => useHeldStatus(now, onSuccess), {
    initialProps: status,
  })
  // Inside `act`, so that the state set by a timer is rendered before the next check.
  const pass = (milliseconds: number) => act(() => void vi.advanceTimersByTime(milliseconds))
  return { shown: () => result.current.shown, dialog: () => result.current, rerender, pass, onSuccess }
}

test('a result that comes at once waits until the dialog was on screen for 1.5 s, then hands back', () => {
  const { shown, dialog, rerender, pass, onSuccess } = open(DialogStatus.loading)
  rerender(DialogStatus.success)
  // The success is already there, but the 1500 ms start here.
  act(() => dialog().onPresented())
  pass(1499)
  expect(shown()).toBe(DialogStatus.loading)
  pass(1)
  expect(shown()).toBe(DialogStatus.success)
  pass(799)
  expect(onSuccess).not.toHaveBeenCalled()
  pass(1)
  expect(onSuccess).toHaveBeenCalledOnce()
})

test('the time counts from the appearance, also while the dialog asks', () => {
  const { shown, dialog, rerender, pass } = open(DialogStatus.confirm)
  act(() => dialog().onPresented())
  // Twice the minimum has passed while asking, so the error needs no further wait.
  pass(3000)
  rerender(DialogStatus.loading)
  expect(shown()).toBe(DialogStatus.loading)
  rerender(DialogStatus.error)
  expect(shown()).toBe(DialogStatus.error)
})

test('a success does not hand back for the operation that came after it', () => {
  const { dialog, rerender, pass, onSuccess } = open(DialogStatus.success)
  act(() => dialog().onPresented())
  // The success is on show by now, but its 800 ms aren't over; the new status clears that timer.
  pass(1600)
  rerender(DialogStatus.loading)
  pass(5000)
  expect(onSuccess).not.toHaveBeenCalled()
})

test('a dialog that was closed and opened again holds its result again', () => {
  const { shown, dialog, rerender, pass } = open(DialogStatus.loading)
  act(() => dialog().onPresented())
  pass(1400)
  rerender(DialogStatus.idle)
  act(() => dialog().onDismissed())
  rerender(DialogStatus.success)
  act(() => dialog().onPresented())
  // 2800 ms on screen in all, yet 1400 since it was opened again: the dismissal started the count
  // afresh.
  pass(1400)
  expect(shown()).toBe(DialogStatus.loading)
  pass(100)
  expect(shown()).toBe(DialogStatus.success)
})
