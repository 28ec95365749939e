/*
 * Groups the allocations of a day by their times and proposes entries for each group. The first
 * allocation with certain times opens the shift and makes its entries; later ones with the same
 * times just join it. Allocations without a shift are left out.
 */
import { DateTime } from 'luxon'
import { addAutoBreak } from '#/timesheets/creation/creation'
import { makeLabour } from '#/timesheets/record/entries'
import type { TimesheetEntry } from '#/timesheets/record/entries'
import { withOffsets } from '#/timesheets/record/zones'
import type { ActivityEntityFragment, SupervisorTrackingAllocationFragment } from '#/data/dashboard/documents'

/** Workers with the same times, whose timesheets are written together. */
export interface ScheduledShift {
  startAt: string
  endAt: string
  /** By the workers' names. */
  allocations: SupervisorTrackingAllocationFragment[]
  /** The proposed entries. */
  activities: TimesheetEntry[]
}

/**
 * Lower case keeps capitals from deciding the order; without a worker the name is empty and comes
 * first.
 */
const nameOf = ({ worker }: SupervisorTrackingAllocationFragment) => (worker?.fullName ?? '').toLowerCase()

/** The shifts of a day, earliest first. */
export function groupAllocationsIntoShifts(
  defaultActivity: ActivityEntityFragment | null,
  allocations: readonly SupervisorTrackingAllocationFragment[],
): ScheduledShift[] {
  const shifts = new Map<string, ScheduledShift>()
  for (const allocation of allocations) {
    if (!allocation.shift) continue
    const { startAt, endAt } = allocation.shift
    // The times are compared as text, so both ends must agree to the character.
    const key = `${startAt} ${endAt}`
    const known = shifts.get(key)
    if (known) {
      known.allocations.push(allocation)
      continue
    }
    const times = withOffsets(allocation.shift)
    const labour = makeLabour(times.startAt, times.endAt, defaultActivity)
    // The date is that of the start, also for a shift that ends after midnight.
    const activities = addAutoBreak(labour, DateTime.fromISO(startAt).toISODate()!)
    shifts.set(key, { startAt, endAt, allocations: [allocation], activities })
  }
  for (const shift of shifts.values())
    shift.allocations.sort((a, b) => (nameOf(a) < nameOf(b) ? -1 : Number(nameOf(a) > nameOf(b))))
  return [...shifts.values()].sort((a, b) => (a.startAt < b.startAt ? -1 : Number(a.startAt > b.startAt)))
}
