/*
 * Turns scheduled shifts into an editable form and that form into the inputs the server takes.
 * `toBulkShift` makes the entries read local time and keeps the zone beside them; each later
 * calculation puts the offset back through `rangeOf`, so hours, overlaps and sent times rest on
 * the same reading. `keyOf` gives a shift its identity, by which edits find it again after a
 * refresh.
 */
import type { ScheduledShift } from '../../scheduledShifts'
import { formatLocalDateTime } from '#/data/dashboard/localDateTime'
import type {
  AddTimesheetInput,
  CoordinatesInput,
  SupervisorSiteDiaryFragment,
  TimesheetFragment,
  WorkerFragment,
  WorkerRoleFragment,
} from '#/data/dashboard/documents'
import { isLabour, type TimesheetEntry } from '#/timesheets/record/entries'
import { toActivityTimeInputs, toLocalTimeRange } from '#/timesheets/record/timeInputs'
import { withOffsets, zoneNameOf } from '#/timesheets/record/zones'
import { hoursBetween, type TimeRange } from '#/util/timeRanges'

type Allowance = NonNullable<TimesheetFragment['allowances']>[number]

/** Somebody who was not scheduled. */
export interface LooseWorker {
  worker: WorkerFragment
  role: WorkerRoleFragment
}

/** What the supervisor makes of a shift; the rest is as it was scheduled. */
export interface ShiftEdits {
  /**
   * A field that is absent leaves the shift's own value in place when the edits are spread over
   * it; an empty list replaces it.
   */
  activities?: TimesheetEntry[]
  allowances?: Allowance[]
  looseWorkers?: LooseWorker[]
}

/** A shift whose timesheets are about to be written. Its entries read the clock at the site. */
export interface BulkShift extends Required<ShiftEdits> {
  key: string
  startAt: string
  endAt: string
  allocations: ScheduledShift['allocations']
  /** Of the site. */
  zone: string
}

/**
 * An entry without a start or end keeps it empty, since `&&` passes the missing value through.
 */
const readClock = (entry: TimesheetEntry): TimesheetEntry => ({
  ...entry,
  startAt: entry.startAt && formatLocalDateTime(entry.startAt),
  endAt: entry.endAt && formatLocalDateTime(entry.endAt),
})

/**
 * Two shifts with the same start and end have the same key. Compared as strings, keys of the same
 * format order by start and then by end, which the sorting and the paging rely on.
 */
export const keyOf = ({ startAt, endAt }: { startAt: string; endAt: string }) => `${startAt} ${endAt}`

/**
 * Needs at least one allocation, and the first must have its shift: the zone of the whole shift is
 * read from that one's times.
 */
export function toBulkShift({ startAt, endAt, allocations, activities }: ScheduledShift): BulkShift {
  const times = withOffsets(allocations[0]!.shift!)
  return {
    key: keyOf({ startAt, endAt }),
    startAt,
    endAt,
    allocations,
    zone: zoneNameOf(times.startAt, times.endAt),
    activities: activities.map(readClock),
    allowances: [],
    looseWorkers: [],
  }
}

/**
 * Null as long as either end is missing, so a half-filled entry counts neither in the hours nor as
 * a range.
 */
const rangeOf = (entry: TimesheetEntry, zone: string): TimeRange | null => {
  const { startAt, endAt } = withOffsets(entry, zone)
  return startAt && endAt ? { startAt, endAt } : null
}

export const rangesIn = ({ activities, zone }: BulkShift): TimeRange[] =>
  activities.flatMap((entry) => rangeOf(entry, zone) ?? [])

/** The hours of one worker. */
export function shiftHours({ activities, zone }: BulkShift): { work: number; breaks: number } {
  // For example, labour from 07:00 to 12:00 and from 12:30 to 15:00 with a break between them
  // gives work 7.5 and breaks 0.5.
  const hours = { work: 0, breaks: 0 }
  for (const entry of activities) {
    const range = rangeOf(entry, zone)
    if (range) hours[isLabour(entry) ? 'work' : 'breaks'] += hoursBetween(range)
  }
  return hours
}

/** One timesheet for each worker of each shift: first those who were scheduled. */
export const toTimesheetInputs = (
  shifts: readonly BulkShift[],
  { date, site, order }: SupervisorSiteDiaryFragment,
  coordinates: CoordinatesInput | null,
): AddTimesheetInput[] =>
  shifts.flatMap(({ allocations, looseWorkers, activities, allowances, zone }) => {
    // The same for everyone in the shift; only worker, role, assets and allocation differ.
    const common = {
      date,
      clientId: site?.client?.clientId,
      projectId: site?.project?.projectId ?? null,
      activityTimes: toActivityTimeInputs(activities, (entry) => {
        const range = rangeOf(entry as TimesheetEntry, zone)
        return range && toLocalTimeRange(range)
      }),
      allowances: allowances.map(({ allowanceId }) => ({ allowanceId })),
      location: order?.locationOne?.location ?? null,
      coordinates,
      comments: '',
    }
    // Three scheduled workers and one loose worker give four inputs. A loose worker's input has no
    // `allocationId`, as no allocation stands behind it.
    return [
      ...allocations.map(({ id, worker, shift, asset }) => ({
        ...common,
        workerId: worker!.workerId,
        workerRoleId: shift?.workerRole?.workerRoleId,
        assetTimes: asset ? [{ assetId: asset.id, useTimesheetTime: true }] : null,
        allocationId: id,
      })),
      ...looseWorkers.map(({ worker, role }) => ({
        ...common,
        workerId: worker.id,
        workerRoleId: role.workerRoleId,
      })),
    ]
  })
