import { RouteStore } from '#/state/navigation/RouteStore'
import { editedRecords } from '#/data/dashboard/cache/edits'
import { entriesOf, rawRecord } from '#/data/dashboard/cache/rawRecord'
import { cacheId } from '#/data/dashboard/cacheId'
import { dashboardCache } from '#/data/dashboard/dashboardCache'
import {
  type AllocationOfTimesheetFragment,
  fragments,
  type SupervisorTimesheetFragment,
  type TimesheetFragment,
} from '#/data/dashboard/documents'
import { define } from '#/data/dashboard/documents/define'
import { writeCacheFields } from '#/data/dashboard/writeCacheFields'
import { partialTimesheet } from './partialTimesheet'
import { timesheetZone, withOffsets } from './zones'

/**
 * A daily-log timesheet lives in the dashboard cache alone. Check-in, tracking and review all read and change the one
 * record in place; its editor has a copy, see `editing.ts`. Nothing here sends anything.
 */
const timesheetFragment = { fragment: fragments.timesheet, fragmentName: 'timesheet' }

/** The record as screens read it: wall-clock times and computed totals. */
export const readTimesheet = (id: string): TimesheetFragment | null =>
  dashboardCache().readFragment({ id: cacheId('Timesheet', id), ...timesheetFragment })

/** Supervisors read a little less of it than its worker does. */
export const readSupervisedTimesheet = (id: string): SupervisorTimesheetFragment | null =>
  dashboardCache().readFragment({
    id: cacheId('Timesheet', id),
    fragment: fragments.supervisorTimesheet,
    fragmentName: 'supervisorTimesheet',
  })

/** As whoever edits it reads it. */
export const readAnyTimesheet = (id: string): TimesheetFragment | SupervisorTimesheetFragment | null =>
  readTimesheet(id) ?? readSupervisedTimesheet(id)

export function readTimesheetOrThrow(id: string): TimesheetFragment {
  if (!id) throw new Error('Timesheet ID not found')
  const timesheet = readTimesheet(id)
  if (!timesheet) throw new Error('Timesheet not found')
  return timesheet
}

/** What a timesheet takes from its shift, as far as the device knows it. */
export const readAllocationOfTimesheet = (id: string): AllocationOfTimesheetFragment | null =>
  dashboardCache().readFragment({
    id: cacheId('TrackingAllocation', id),
    fragment: fragments.allocationOfTimesheet,
    fragmentName: 'allocationOfTimesheet',
  })

/** A timesheet with as much of its shift as tells which one it is. */
export type WithAllocation<Timesheet extends { trackingAllocation: unknown }> = Omit<
  Timesheet,
  'trackingAllocation'
> & { trackingAllocation: { id: string } | null }

/** Puts a whole record into the cache: a new one, or in place of all that is there. */
export function writeTimesheet(timesheet: WithAllocation<TimesheetFragment>): void {
  const id = cacheId('Timesheet', timesheet.id)
  withStoredAllocation(timesheet, (data) =>
    dashboardCache().writeFragment({ id, ...timesheetFragment, data, overwrite: true }),
  )
}

/**
 * For a new timesheet: leads to its allocation as it is stored. The one that was read has no offsets in its times any
 * more, and would take them from the stored one and its shift.
 */
export function withStoredAllocation<
  Timesheet extends WithAllocation<{ id: string; trackingAllocation: unknown }>,
>(timesheet: Timesheet, write: (data: Timesheet & { trackingAllocation: null }) => unknown): void {
  const { id, trackingAllocation: allocation } = timesheet
  dashboardCache().batch({
    update() {
      write({ ...timesheet, trackingAllocation: null })
      if (!allocation) return
      const stored = { __ref: cacheId('TrackingAllocation', allocation.id) }
      writeCacheFields(cacheId('Timesheet', id), { trackingAllocation: stored })
    },
  })
}

/** Writes these fields and no others. */
export function patchTimesheet(id: string, fields: Partial<TimesheetFragment>): void {
  const { activities, assetTimes } = fields
  const zone = timesheetZone(id)
  dashboardCache().writeFragment({
    id: cacheId('Timesheet', id),
    fragment: partialTimesheet(Object.keys(fields) as (keyof TimesheetFragment)[]),
    fragmentName: 'timesheet',
    data: {
      __typename: 'Timesheet',
      ...fields,
      ...(activities && { activities: activities.map((entry) => withOffsets(entry, zone)) }),
      ...(assetTimes && { assetTimes: assetTimes.map((time) => withOffsets(time, zone)) }),
    },
    overwrite: true,
  })
}

const inProgress = define<unknown, { id: string }>(
  'query inProgress($id: String!) { inProgressTimesheet(id: $id) }',
)

/** From now on the editor of `id` shows that record, or again the timesheet itself. */
export const setEditOf = (id: string, edit: string | null): unknown =>
  dashboardCache().writeQuery({
    query: inProgress,
    variables: { id },
    data: { inProgressTimesheet: edit && { __ref: cacheId('Timesheet', edit) } },
  })

/** Keeps a new timesheet for its editor: nothing else shows it until it is saved. */
export function writeInProgressTimesheet(timesheet: WithAllocation<TimesheetFragment>): void {
  writeTimesheet(timesheet)
  setEditOf(timesheet.id, timesheet.id)
}

/** Removes the record with its entries; whatever names it finds nothing there from now on. */
export function evictInProgressTimesheet(id: string): void {
  const cache = dashboardCache()
  const name = cacheId('Timesheet', id)
  cache.batch({
    update() {
      const entries = entriesOf(rawRecord(cache, name) ?? {})
      if (editedRecords(cache).has(id)) setEditOf(id, null)
      for (const record of [name, ...entries]) {
        cache.evict({ id: record })
        cache.release(record)
      }
      cache.gc()
    },
  })
}

/** Opens a timesheet in the editor. */
export function openTimesheet(id: string): void {
  readTimesheetOrThrow(id)
  RouteStore.push('/timesheet/:id', { id })
}
