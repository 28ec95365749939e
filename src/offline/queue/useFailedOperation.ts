import { useState } from 'react'
import { OfflineStore } from '../OfflineStore'
import { getFailedPayloadItem } from './lookups'
import type { QueuedOperation } from './queuedChange'

/** A change that the server refused, as the worker left it, for the screen on which they repair it. */
export interface FailedOperation {
  operation: QueuedOperation
  /** The record; null when it can't be had. */
  record: unknown
}

/** As it was when the screen was opened; `markAsFixed` tells the queue of the repair. */
export function useFailedOperation(queueId: string): FailedOperation | undefined {
  const [failed] = useState(() => {
    const operation = OfflineStore.findOfflineOperation(queueId)?.getSnapshot().context
    return (
      operation && {
        operation,
        record: getFailedPayloadItem(operation.action, operation.failedPayload) ?? null,
      }
    )
  })
  return failed
}
