/*
 * Checks that a typed text is not written at once, and that taking the field away writes it a
 * single time without waiting for the timer.
 */
import { act, renderHook } from '@testing-library/react'
import { expect, it, vi } from 'vitest'
import { usePendingText } from './pendingTexts'

it('keeps the words that were being typed when their field went', () => {
  const write = vi.fn()
  const { result, unmount } = renderHook(() => usePendingText('', write))
  act(() => result.current.onInput('Rain'))
  expect(write).not.toHaveBeenCalled()
  unmount()
  expect(write.mock.calls).toEqual([['Rain']])
})
