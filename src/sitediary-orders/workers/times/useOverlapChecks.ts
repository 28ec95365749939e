import { useEffect } from 'react'
import type { OrderTaskStore } from '../../models/OrderTaskStore'
import { OrderTaskWarningsStore } from '../../models/OrderTaskWarningsStore'
import { checkExistingOverlaps, checkInternalOverlaps } from '../../models/overlapChecks'

export interface OverlapChecks {
  isChecking: (workerId: number) => boolean
  isCheckingAny: boolean
  /** After each change of a worker's time. */
  check: (workerId?: number) => void
}

/** Compares the times of an order task with the workers' other time: all when the page opens, then whoever is changed. */
export function useOverlapChecks(orderTask: OrderTaskStore): OverlapChecks {
  const check = (workerId?: number) => {
    checkInternalOverlaps()
    void checkExistingOverlaps(orderTask, workerId)
  }
  useEffect(() => check(), [orderTask]) // oxlint-disable-line react/exhaustive-deps
  const { id } = orderTask.orderTask
  return {
    isChecking: (workerId) => OrderTaskWarningsStore.isChecking(id, workerId),
    isCheckingAny: OrderTaskWarningsStore.isChecking(id),
    check,
  }
}
