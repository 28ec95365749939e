import { cacheId, cacheKey } from '#/data/dashboard/cacheId'
import { dashboardCache } from '#/data/dashboard/dashboardCache'
import { fragments } from '#/data/dashboard/documents'
import { areRecordsBehind } from '#/data/dashboard/recentRecords'
import type { QueuedGraphOperation } from '#/offline/queue/queuedChange'
import { emptyTimesheet, makeLabour } from '../creation/creation'
import { makeBreak } from '../record/breaks'
import type { TimesheetEntry } from '../record/entries'
import { patchTimesheet, readTimesheet, writeTimesheet } from '../record/timesheet'
import type { TimesheetVersion } from '../merging/mergeTimesheets'
import type { TimesheetInput } from './trackSent'

export const entriesOf = ({ activityTimes }: TimesheetVersion): TimesheetEntry[] =>
  (activityTimes ?? []).map(({ activityId, timeRange, minutes }) => {
    const activity = dashboardCache().readFragment({
      id: cacheId('Activity', activityId),
      fragment: fragments.activityEntity,
      fragmentName: 'activityEntity',
    })
    const { startAt = null, endAt = null } = timeRange ?? {}
    // Only a break tells its minutes.
    if (minutes === undefined) return makeLabour(startAt!, endAt!, activity)
    return { ...makeBreak({ startAt, endAt, minutes }), activity }
  })

/**
 * The hours as they wait to be sent. On a full device the small writes of the queue succeed where those of the records
 * fail, and after a restart nobody shall find them undone and enter them a second time.
 */
export function bringBackTimesheet({ cacheId: record, operation }: QueuedGraphOperation): void {
  const id = cacheKey(record)
  const isKnown = !!readTimesheet(id)
  if (isKnown && !areRecordsBehind()) return
  const input = operation.variables.input as TimesheetInput
  const { comments = '', location = null, breakMinutes = null } = input
  const sent = { activities: entriesOf(input), comments, location, breakMinutes }
  if (isKnown) return patchTimesheet(id, sent)
  // An update tells neither its day nor its shift.
  if (!input.date) return
  const allocation = dashboardCache().readFragment({
    id: cacheId('TrackingAllocation', String(input.allocationId)),
    fragment: fragments.trackingAllocation,
    fragmentName: 'trackingAllocation',
  })
  writeTimesheet({
    ...emptyTimesheet(id, input.date),
    ...sent,
    site: allocation?.site ?? null,
    workerRole: allocation?.shift?.workerRole ?? null,
    asset: allocation?.asset ?? null,
    trackingAllocation: allocation,
  })
}
