import { useReactiveVar } from '@apollo/client/react'
import { useState } from 'react'
import { getMutationService } from './dashboard/mutationServices'
import { OfflineStore } from '#/offline/OfflineStore'
import { queuedChanges } from '#/offline/queue/lookups'
import type { QueuedGraphOperation, QueuedOperation } from '#/offline/queue/queuedChange'
import { queueVersion } from '#/offline/queue/queueVersion'
import { type ChangeRef, contextOf, stateOf } from '#/offline/queue/running'

export interface SyncBannerState {
  showSyncingBanner: boolean
  showErrorBanner: boolean
  /** Told by the syncing banner, so that the two never show together. */
  setSyncingExitTransitionDone: (isDone: boolean) => void
  failedOperations: ChangeRef<QueuedOperation>[]
  /** Without those that are shown on their own screen. */
  failedGraphOperations: ChangeRef<QueuedGraphOperation>[]
  failedOperationsCount: number
}

const isFailed = (change: ChangeRef) => stateOf(change) === 'failed'

export const errorDisplayOf = (change: ChangeRef<QueuedGraphOperation>) => {
  const { operation, cacheId } = contextOf(change)
  return getMutationService(operation.operationName)?.makeErrorProperties(cacheId).errorDisplay
}

/** How the sending of unsent changes goes, for whoever tells the worker. */
export function useSyncBanner(): SyncBannerState {
  useReactiveVar(queueVersion)
  const [isSyncingGone, setSyncingExitTransitionDone] = useState(true)
  const { operationServices, graphOperationServices } = queuedChanges()
  const failedOperations = operationServices.filter(isFailed)
  const failedGraphOperations = graphOperationServices.filter(
    (change) => isFailed(change) && errorDisplayOf(change),
  )
  const failedOperationsCount = failedOperations.length + failedGraphOperations.length
  const isIn = (state: string) => !!OfflineStore.offlineService?.getSnapshot().matches(state)
  return {
    // What is sent after a mere restart of the app is no news.
    showSyncingBanner: isIn('syncing') && OfflineStore.hasWaited,
    showErrorBanner: isIn('online') && failedOperationsCount > 0 && isSyncingGone,
    setSyncingExitTransitionDone,
    failedOperations,
    failedGraphOperations,
    failedOperationsCount,
  }
}
