import { useEffect, useRef, useState } from 'react'
import { DateTime } from 'luxon'
import type { OrderTaskStore } from '../../models/OrderTaskStore'
import { OrderTaskWarningsStore, SiteDiaryWarningCode } from '../../models/OrderTaskWarningsStore'
import {
  checkInternalOverlaps,
  checkOrderTasksExistingOverlaps,
  checkWorkerExistingOverlaps,
} from '../../models/overlapChecks'

export interface OverlapChecks {
  isChecking: (workerId: number) => boolean
  isCheckingAny: boolean
  /** After each change of a worker's time. Only the newest check of a worker counts. */
  check: (workerId: number) => void
}

/** Compares the times of an order task with the workers' other time: all when the page opens, then whoever is changed. */
export function useOverlapChecks(orderTask: OrderTaskStore): OverlapChecks {
  const [isCheckingAll, setCheckingAll] = useState(true)
  const [workers, setWorkers] = useState<readonly number[]>([])
  const wholeCheck = useRef<Promise<void>>(undefined)
  const newest = useRef(new Map<number, object>())

  useEffect(() => {
    checkInternalOverlaps()
    wholeCheck.current = checkOrderTasksExistingOverlaps([orderTask]).finally(() => setCheckingAll(false))
  }, [orderTask])

  const check = async (workerId: number) => {
    const own = {}
    newest.current.set(workerId, own)
    setWorkers((others) => [...others.filter((id) => id !== workerId), workerId])
    checkInternalOverlaps()
    // Its answer is older, and must not come last.
    await wholeCheck.current
    const isNewest = () => newest.current.get(workerId) === own
    const block = isNewest() && orderTask.getWorkerTimeBlock(workerId)
    if (!block) return
    const messages = await checkWorkerExistingOverlaps(block, DateTime.fromISO(orderTask.selectedDate))
    if (!isNewest()) return
    OrderTaskWarningsStore.getOrderTaskWarnings(orderTask.orderTask.id).setWorkerWarnings(
      workerId,
      SiteDiaryWarningCode.ExistingTimesheetOverlap,
      messages,
    )
    setWorkers((others) => others.filter((id) => id !== workerId))
  }
  return {
    isChecking: (workerId) => isCheckingAll || workers.includes(workerId),
    isCheckingAny: isCheckingAll || workers.length > 0,
    check: (workerId) => void check(workerId),
  }
}
