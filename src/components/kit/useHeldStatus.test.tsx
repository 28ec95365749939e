import { act, cleanup, renderHook } from '@testing-library/react'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { OperationStatus } from './runBehindDialog'
import { useHeldStatus } from './useHeldStatus'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => {
  cleanup()
  vi.useRealTimers()
})

function open(status: OperationStatus) {
  const onSuccess = vi.fn()
  const { result, rerender } = renderHook((now: OperationStatus) => useHeldStatus(now, onSuccess), {
    initialProps: status,
  })
  const pass = (milliseconds: number) => act(() => void vi.advanceTimersByTime(milliseconds))
  return { shown: () => result.current.shown, dialog: () => result.current, rerender, pass, onSuccess }
}

test('a result that comes at once waits until the dialog was on screen for 1.5 s, then hands back', () => {
  const { shown, dialog, rerender, pass, onSuccess } = open('loading')
  rerender('success')
  act(() => dialog().onPresented())
  pass(1499)
  expect(shown()).toBe('loading')
  pass(1)
  expect(shown()).toBe('success')
  pass(799)
  expect(onSuccess).not.toHaveBeenCalled()
  pass(1)
  expect(onSuccess).toHaveBeenCalledOnce()
})

test('a result that comes later shows at once', () => {
  const { shown, dialog, rerender, pass } = open('loading')
  act(() => dialog().onPresented())
  pass(3000)
  expect(shown()).toBe('loading')
  rerender('error')
  expect(shown()).toBe('error')
})

test('a success does not hand back for the operation that came after it', () => {
  const { dialog, rerender, pass, onSuccess } = open('success')
  act(() => dialog().onPresented())
  pass(1600)
  rerender('loading')
  pass(5000)
  expect(onSuccess).not.toHaveBeenCalled()
})

test('a dialog that was closed and opened again holds its result again', () => {
  const { shown, dialog, rerender, pass } = open('loading')
  act(() => dialog().onPresented())
  pass(1400)
  rerender('closed')
  act(() => dialog().onDismissed())
  rerender('success')
  act(() => dialog().onPresented())
  pass(1400)
  expect(shown()).toBe('loading')
  pass(100)
  expect(shown()).toBe('success')
})
