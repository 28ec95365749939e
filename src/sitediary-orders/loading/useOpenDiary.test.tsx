import { renderHook, waitFor } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { OfflineStore } from '#/offline/OfflineStore'
import { loadSiteDiary } from './loadSiteDiary'
import { useOpenDiary } from './useOpenDiary'

vi.mock('./loadSiteDiary', () => ({ loadSiteDiary: vi.fn() }))

test('a diary that could not be read is opened as soon as the connection is back', async () => {
  vi.mocked(loadSiteDiary).mockRejectedValueOnce(new Error('No answer')).mockResolvedValue()
  OfflineStore.setConnection('offline')
  const { result } = renderHook(() => useOpenDiary('7'))
  await waitFor(() => expect(result.current).toBe(true))
  OfflineStore.setConnection('online')
  await waitFor(() => expect(result.current).toBe(false))
  expect(loadSiteDiary).toHaveBeenCalledTimes(2)
})
