import type {
  MyDayTimesheetFragment,
  MyDayAllocationFragment,
  MyDayFragment,
} from '#/data/dashboard/documents'
import type { SupervisorShiftEntry } from './supervisorShifts'

export type DayItem = {
  /** Of the shift where there is one: a timesheet made here gets another id when the server has it. */
  key: string
  /** Wall-clock time without an offset: such texts sort by time as they stand. */
  startAt: string
} & (
  | { kind: 'supervised'; entry: SupervisorShiftEntry }
  | { kind: 'allocation'; allocation: MyDayAllocationFragment }
  | { kind: 'timesheet'; timesheet: MyDayTimesheetFragment }
)

/** Everything of a day by its start; what has none comes last. */
export function toDayItems(
  date: string,
  shifts: readonly SupervisorShiftEntry[],
  workerDay: MyDayFragment | null,
): DayItem[] {
  const unknown = `${date}T23:59:00`
  const items: DayItem[] = [
    ...shifts.map((entry): DayItem => ({
      kind: 'supervised',
      key: `supervised ${entry.trackingAllocation?.id ?? entry.orderId}`,
      startAt: entry.startsAt ?? unknown,
      entry,
    })),
    ...(workerDay?.trackingAllocations ?? []).map((allocation): DayItem => ({
      kind: 'allocation',
      key: allocation.id,
      startAt: allocation.shift?.startAt ?? unknown,
      allocation,
    })),
    ...(workerDay?.timesheets ?? []).map((timesheet): DayItem => ({
      kind: 'timesheet',
      key: `timesheet ${timesheet.trackingAllocation?.id ?? timesheet.startAt ?? timesheet.id}`,
      startAt: timesheet.startAt ?? unknown,
      timesheet,
    })),
  ]
  items.sort((a, b) => (a.startAt < b.startAt ? -1 : Number(a.startAt > b.startAt)))
  return withKeysOfTheirOwn(items)
}

/** A shift may have several timesheets. */
function withKeysOfTheirOwn(items: DayItem[]): DayItem[] {
  const counts = new Map<string, number>()
  return items.map((item) => {
    const count = (counts.get(item.key) ?? 0) + 1
    counts.set(item.key, count)
    return count === 1 ? item : { ...item, key: `${item.key} #${count}` }
  })
}
