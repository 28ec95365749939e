import { useReactiveVar } from '@apollo/client/react'
import { getFailedGraphOperation } from './lookups'
import type { GraphOperation } from './queuedChange'
import { queueVersion } from './queueVersion'

export interface OfflineOperationErrors {
  offlineErrors: string[] | null
  failedOperation: GraphOperation | null
}

/** Why the unsent change of a record failed; both null when there is none, or it did not fail. */
export function useOfflineOperationErrors(cacheId: string): OfflineOperationErrors {
  useReactiveVar(queueVersion)
  const failed = getFailedGraphOperation(cacheId)
  return { offlineErrors: failed?.errorMessages ?? null, failedOperation: failed?.operation ?? null }
}
