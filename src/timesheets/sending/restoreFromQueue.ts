import { cacheKey } from '#/data/dashboard/cacheId'
import { areRecordsBehind } from '#/data/dashboard/recentRecords'
import type { QueuedGraphOperation } from '#/offline/queue/queuedChange'
import { emptyTimesheet } from '../creation/creation'
import { fromContent } from '../record/fields'
import { readAllocationOfTimesheet, readTimesheet, writeTimesheet } from '../record/timesheet'
import { showVersion } from '../showVersion'
import { inputOf } from './queuedTimesheets'

/**
 * A timesheet as it waits to be sent. The app may have been ended before it could keep the record, and on a full device
 * the small writes of the queue succeed where those of the records fail: nobody shall find their hours undone then, and
 * enter them a second time.
 */
export function restoreTimesheet({ cacheId: record, operation }: QueuedGraphOperation): void {
  const id = cacheKey(record)
  const input = inputOf(operation)
  const known = readTimesheet(id)
  if (known) showVersion(known, input, areRecordsBehind())
  // An update tells neither its day nor its shift.
  if (known || !input.date) return
  const allocation = readAllocationOfTimesheet(String(input.allocationId))
  writeTimesheet({
    ...emptyTimesheet(id, input.date),
    site: allocation?.site ?? null,
    workerRole: allocation?.shift?.workerRole ?? null,
    asset: allocation?.asset ?? null,
    trackingAllocation: allocation,
    ...fromContent(input),
  })
}
