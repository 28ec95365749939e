import { act, renderHook } from '@testing-library/react'
import { expect, test } from 'vitest'
import { useBusy } from './useBusy'

test('work is over when it fails, and not before the last of several', async () => {
  const { result } = renderHook(useBusy)
  const isBusy = () => result.current[0]
  const end: ((how: Promise<void>) => void)[] = []
  const begin = () =>
    act(() => void result.current[1](new Promise<void>((over) => end.push(over))).catch(() => undefined))
  begin()
  begin()
  expect(isBusy()).toBe(true)
  await act(async () => end[0]!(Promise.reject(new Error('The connection to the storage is lost'))))
  expect(isBusy()).toBe(true)
  await act(async () => end[1]!(Promise.resolve()))
  expect(isBusy()).toBe(false)
})
