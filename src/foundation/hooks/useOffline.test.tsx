import { act, renderHook } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { OfflineStore } from '#/offline/OfflineStore'
import { OfflineProvider, useGoneOfflineToast, useOffline } from './useOffline'

const info = vi.hoisted(() => vi.fn())
vi.mock('./useToast', () => ({ useToast: () => ({ info }) }))

test('says once each time that the app went offline, also when it starts so', async () => {
  OfflineStore.setConnection('offline')
  const { result } = renderHook(() => (useGoneOfflineToast(), useOffline()), { wrapper: OfflineProvider })
  expect(result.current.offline).toBe(true)
  const message = expect.stringContaining("You're offline.")
  await vi.waitFor(() => expect(info).toHaveBeenCalledExactlyOnceWith(message, { duration: 3000 }))

  act(() => OfflineStore.setConnection('online'))
  expect(result.current.offline).toBe(false)
  expect(info).toHaveBeenCalledTimes(1)
  act(() => OfflineStore.setConnection('offline'))
  expect(info).toHaveBeenCalledTimes(2)
})
