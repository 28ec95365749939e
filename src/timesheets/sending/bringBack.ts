import { cacheId, cacheKey } from '#/data/dashboard/cacheId'
import { dashboardCache } from '#/data/dashboard/dashboardCache'
import { fragments, type TimesheetFragment } from '#/data/dashboard/documents'
import { areRecordsBehind } from '#/data/dashboard/recentRecords'
import type { QueuedGraphOperation } from '#/offline/queue/queuedChange'
import { emptyTimesheet } from '../creation/creation'
import { differingFields, type TimesheetVersion } from '../merging/mergeTimesheets'
import { fromContent, toContent } from '../record/fields'
import { patchTimesheet, readTimesheet, writeTimesheet } from '../record/timesheet'
import { inputOf } from './queuedTimesheets'

/**
 * Writes those fields of a timesheet that are other ones in a version of it. Entries whose activities the device doesn't
 * know stay as they are, unless they `must` change.
 */
export function showVersion(timesheet: TimesheetFragment, version: TimesheetVersion, must = false): void {
  const missed = differingFields(toContent(timesheet), version)
  const fields = fromContent(Object.fromEntries(missed.map((field) => [field, version[field]])))
  const areKnown = fields.activities?.every(({ activity }) => activity) ?? true
  if (missed.length > 0 && (must || areKnown)) patchTimesheet(timesheet.id, fields)
}

/**
 * A timesheet as it waits to be sent. The app may have been ended before it could keep the record, and on a full device
 * the small writes of the queue succeed where those of the records fail: nobody shall find their hours undone then, and
 * enter them a second time.
 */
export function bringBackTimesheet({ cacheId: record, operation }: QueuedGraphOperation): void {
  const id = cacheKey(record)
  const input = inputOf(operation)
  const known = readTimesheet(id)
  if (known) {
    return showVersion(known, input, areRecordsBehind())
  }
  // An update tells neither its day nor its shift.
  if (!input.date) return
  const allocation = dashboardCache().readFragment({
    id: cacheId('TrackingAllocation', String(input.allocationId)),
    fragment: fragments.trackingAllocation,
    fragmentName: 'trackingAllocation',
  })
  writeTimesheet({
    ...emptyTimesheet(id, input.date),
    site: allocation?.site ?? null,
    workerRole: allocation?.shift?.workerRole ?? null,
    asset: allocation?.asset ?? null,
    trackingAllocation: allocation,
    ...fromContent(input),
  })
}
