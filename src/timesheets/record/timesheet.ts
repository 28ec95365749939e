import { gql } from '@apollo/client'
import { RouteStore } from '#/state/navigation/RouteStore'
import { partsOf, rawRecord } from '#/data/dashboard/cache/rawRecord'
import { cacheId, cacheKey } from '#/data/dashboard/cacheId'
import { dashboardCache } from '#/data/dashboard/dashboardCache'
import { fragments, type TimesheetFragment } from '#/data/dashboard/documents'
import { patchRecord } from '#/data/dashboard/patchRecord'
import { partialTimesheet } from './partialTimesheet'
import { timesheetZone, withOffsets } from './zones'

/**
 * A daily-log timesheet lives in the dashboard cache alone. Check-in, tracking, editor and review all read and change
 * the one record in place; nothing here sends anything.
 */
const timesheetFragment = { fragment: fragments.timesheet, fragmentName: 'timesheet' }

/** The record as screens read it: wall-clock times and computed totals. */
export const readTimesheet = (id: string): TimesheetFragment | null =>
  dashboardCache().readFragment({ id: cacheId('Timesheet', id), ...timesheetFragment })

export function readTimesheetOrThrow(id: string): TimesheetFragment {
  if (!id) throw new Error('Timesheet ID not found')
  const timesheet = readTimesheet(id)
  if (!timesheet) throw new Error('Timesheet not found')
  return timesheet
}

/** Puts a whole record into the cache: a new one, or in place of all that is there. */
export function writeTimesheet(timesheet: TimesheetFragment): void {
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
  Timesheet extends { id: string; trackingAllocation: { id: string } | null },
>(timesheet: Timesheet, write: (data: Timesheet) => unknown): void {
  const { id, trackingAllocation: allocation } = timesheet
  dashboardCache().batch({
    update() {
      write({ ...timesheet, trackingAllocation: null })
      if (!allocation) return
      const stored = { __ref: cacheId('TrackingAllocation', allocation.id) }
      patchRecord(cacheId('Timesheet', id), { trackingAllocation: stored })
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

const inProgress = gql`
  query inProgress($id: String!) {
    inProgressTimesheet(id: $id)
  }
`

/** Makes a timesheet the one that is being made or edited. Both names lead to the same record. */
export function writeInProgressTimesheet(id: string, timesheet: TimesheetFragment): void {
  const cache = dashboardCache()
  const record = cacheId('Timesheet', timesheet.id)
  // Writing what was read over the stored record would take the offsets from its times.
  if (!rawRecord(cache, record)) writeTimesheet(timesheet)
  cache.writeQuery({
    query: inProgress,
    variables: { id },
    data: { inProgressTimesheet: { __ref: record } },
  })
}

/** Removes the record with its parts; whatever names it finds nothing there from now on. */
export function evictTimesheet(id: string): void {
  const cache = dashboardCache()
  const name = cacheId('Timesheet', id)
  cache.batch({
    update() {
      const parts = partsOf(rawRecord(cache, name) ?? {})
      for (const fieldName of ['inProgressTimesheet', 'supervisorTimesheet'])
        cache.evict({ fieldName, args: { id } })
      for (const record of [name, ...parts]) {
        cache.evict({ id: record })
        cache.release(record)
      }
      cache.gc()
    },
  })
}

/** Opens a timesheet in the editor. */
export function openTimesheet(cacheIdentity: string): void {
  const id = cacheKey(cacheIdentity)
  const timesheet = readTimesheet(id)
  if (!timesheet) throw new Error('Timesheet not found')
  writeInProgressTimesheet(id, timesheet)
  RouteStore.push('/timesheet/:id', { id })
}
