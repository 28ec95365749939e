/*
 * Leads the offline store through a row of states with a fake service and checks whether the
 * syncing banner shows in the last one.
 */
import { renderHook } from '@testing-library/react'
import { expect, test } from 'vitest'
import { OfflineStore, type OfflineService } from '#/offline/OfflineStore'
import { useSyncBanner } from './useSyncBanner'

test.each([
  ['initialising syncing', false],
  ['offline syncing', true],
  ['offline online syncing', true],
  ['offline syncing online syncing', false],
])('a queue that goes %s tells of a connection that is back: %s', (way, isTold) => {
  let state = ''
  let hear = () => undefined as void
  // The store outlives each case, so a flag left true would leak into the next.
  OfflineStore.hasWaited = false
  OfflineStore.setOfflineService({
    getSnapshot: () => ({
      matches: (asked: string) => asked === state,
      context: { operationServices: [], graphOperationServices: [] },
    }),
    subscribe: (listener: () => void) => (hear = listener),
  } as unknown as OfflineService)
  // Each step sets the outer `state` that `matches` reads, then notifies the listener. `online`
  // straight after `offline` keeps the banner due; after `syncing` it no longer is.
  for (state of way.split(' ')) hear()
  expect(renderHook(() => useSyncBanner()).result.current.showSyncingBanner).toBe(isTold)
})
