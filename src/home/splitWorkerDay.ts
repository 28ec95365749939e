import type {
  TimesheetFragment,
  TrackingAllocationFragment,
  WorkerDayFragment,
} from '#/data/dashboard/documents'
import { type SupervisorShift, type SupervisorShiftEntry, toEntry } from './supervisorShifts'

export interface SplitDay {
  /** The supervised work. */
  shifts: SupervisorShiftEntry[]
  /** The day with the worker's own work alone. */
  workerDay: WorkerDayFragment
  /** Supervised orders in which the user has no shift, and has begun no diary. */
  unscheduledShiftsWithoutSiteDiary: SupervisorShift[]
}

/** Tells what somebody works on a day from what they supervise. */
export function splitWorkerDay(
  day: WorkerDayFragment,
  supervisorShifts: readonly SupervisorShift[],
  userId: number | undefined,
): SplitDay {
  const supervisedOrders = new Set(
    supervisorShifts.flatMap(({ projectSupervisors, orderId }) =>
      userId !== undefined && projectSupervisors.includes(userId) ? orderId : [],
    ),
  )
  const kindOf = (allocation: TrackingAllocationFragment | null) => {
    if (allocation?.shift?.workerRole?.isSupervisor) return 'supervised'
    if (!allocation?.order) return 'none'
    return supervisedOrders.has(allocation.order.id) ? 'supervised' : 'own'
  }
  /** Without an allocation it is the worker's own. */
  const kindOfTimesheet = ({ trackingAllocation }: TimesheetFragment) =>
    trackingAllocation ? kindOf(trackingAllocation) : 'own'

  const allocations = day.trackingAllocations ?? []
  const timesheets = day.timesheets ?? []
  const entries = [
    ...allocations
      .filter((allocation) => kindOf(allocation) === 'supervised')
      .map((allocation) => toEntry(allocation, day.date, supervisorShifts)),
    ...timesheets
      .filter((timesheet) => kindOfTimesheet(timesheet) === 'supervised')
      .map((timesheet) => ({
        ...toEntry(timesheet.trackingAllocation!, day.date, supervisorShifts),
        timesheet,
      })),
  ]
  const scheduled = new Set(entries.map(({ orderId }) => orderId))
  const unscheduled = supervisorShifts.filter(({ orderId }) => !scheduled.has(orderId))
  const hasOwnDiary = ({ siteDiaries }: SupervisorShift) =>
    userId !== undefined && siteDiaries.some(({ createdBy }) => createdBy?.workerId === userId)
  return {
    shifts: [...entries, ...unscheduled.filter(hasOwnDiary)],
    workerDay: {
      ...day,
      trackingAllocations: allocations.filter((allocation) => kindOf(allocation) === 'own'),
      timesheets: timesheets.filter((timesheet) => kindOfTimesheet(timesheet) === 'own'),
    },
    unscheduledShiftsWithoutSiteDiary: unscheduled.filter((shift) => !hasOwnDiary(shift)),
  }
}
