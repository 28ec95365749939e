/*
 * Divides a worker's day into supervised work and the worker's own. Each allocation and timesheet
 * is classed first; supervised ones become entries, own ones stay in the day. The supervised
 * orders that no entry covers are then divided by whether the user has a diary there.
 */
import type {
  MyDayTimesheetFragment,
  MyDayAllocationFragment,
  MyDayFragment,
} from '#/data/dashboard/documents'
import { type SupervisorShift, type SupervisorShiftEntry, toEntry } from './supervisorShifts'

export interface SplitDay {
  /** The supervised work. */
  shifts: SupervisorShiftEntry[]
  /** The day with the worker's own work alone. */
  workerDay: MyDayFragment
  /** Supervised orders in which the user has no shift, and has begun no diary. */
  unscheduledShiftsWithoutSiteDiary: SupervisorShift[]
}

const none: readonly SupervisorShift[] = []

/** Tells what somebody works on a day from what they supervise, also before all supervised orders are known. */
export function splitWorkerDay(
  day: MyDayFragment,
  knownShifts: readonly SupervisorShift[] | undefined,
  userId: number | undefined,
): SplitDay {
  // The empty list serves the lookups here, while toEntry gets the original value: undefined
  // leaves an entry's diaries absent, meaning not known yet, where a list would make them empty.
  const supervisorShifts = knownShifts ?? none
  const isSupervisor = (userIds: readonly number[] | null | undefined) =>
    userId !== undefined && !!userIds?.includes(userId)
  const supervisedOrders = new Set(
    supervisorShifts.flatMap(({ projectSupervisors, orderId }) =>
      isSupervisor(projectSupervisors) ? orderId : [],
    ),
  )
  // The role in the shift decides first, even without an order. An allocation with neither is
  // 'none' and lands on no side. The site's own supervisors are asked as well, so the division
  // works before the supervised orders arrive.
  const kindOf = (allocation: MyDayAllocationFragment | null) => {
    if (allocation?.shift?.workerRole?.isSupervisor) return 'supervised'
    if (!allocation?.order) return 'none'
    const { order, site } = allocation
    return supervisedOrders.has(order.id) || isSupervisor(site?.project?.supervisors) ? 'supervised' : 'own'
  }
  /** Without an allocation it is the worker's own. */
  const kindOfTimesheet = ({ trackingAllocation }: MyDayTimesheetFragment) =>
    trackingAllocation ? kindOf(trackingAllocation) : 'own'

  const allocations = day.trackingAllocations ?? []
  const timesheets = day.timesheets ?? []
  const entries = [
    ...allocations
      .filter((allocation) => kindOf(allocation) === 'supervised')
      .map((allocation) => toEntry(allocation, day.date, knownShifts)),
    ...timesheets
      .filter((timesheet) => kindOfTimesheet(timesheet) === 'supervised')
      .map((timesheet) => ({
        ...toEntry(timesheet.trackingAllocation!, day.date, knownShifts),
        timesheet,
      })),
  ]
  const scheduled = new Set(entries.map(({ orderId }) => orderId))
  // Say the user supervises orders A, B and C, has a shift in A and a diary in B: A and B end up
  // in shifts, C among the unscheduled ones.
  const unscheduled = supervisorShifts.filter(({ orderId }) => !scheduled.has(orderId))
  // Drafts on the device count too, as toSupervisorShift lists them under the user's id.
  const hasOwnDiary = ({ siteDiaries }: SupervisorShift) =>
    userId !== undefined && !!siteDiaries?.some(({ createdBy }) => createdBy?.workerId === userId)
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
