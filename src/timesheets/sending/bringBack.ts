import { editedRecords } from '#/data/dashboard/cache/ownChanges'
import { cacheId, cacheKey } from '#/data/dashboard/cacheId'
import { dashboardCache } from '#/data/dashboard/dashboardCache'
import { fragments, type TimesheetFragment } from '#/data/dashboard/documents'
import { areRecordsBehind } from '#/data/dashboard/recentRecords'
import type { QueuedGraphOperation } from '#/offline/queue/queuedChange'
import { emptyTimesheet, makeLabour } from '../creation/creation'
import { makeBreak } from '../record/breaks'
import type { TimesheetEntry } from '../record/entries'
import { patchTimesheet, readTimesheet, writeTimesheet } from '../record/timesheet'
import { isSameVersion, type TimesheetVersion } from '../merging/mergeTimesheets'
import { toUpdateTimesheetInput } from './inputs'
import { inputOf } from './queuedTimesheets'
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

/** Nothing was changed in the record since it was sent, or queued, like this. */
export const isAsSent = (timesheet: TimesheetFragment, input: TimesheetInput): boolean =>
  !!timesheet.workerRole && isSameVersion(toUpdateTimesheetInput(timesheet), input)

/**
 * The hours as they wait to be sent. The app may have been ended before it could keep the record, and on a full device
 * the small writes of the queue succeed where those of the records fail: nobody shall find their hours undone then, and
 * enter them a second time.
 */
export function bringBackTimesheet({ cacheId: record, operation }: QueuedGraphOperation): void {
  const id = cacheKey(record)
  const input = inputOf(operation)
  const { comments = '', location = null, breakMinutes = null } = input
  const sent = { activities: entriesOf(input), comments, location, breakMinutes }
  const known = readTimesheet(id)
  if (known) {
    const isMissed = !isAsSent(known, input) && sent.activities.every(({ activity }) => activity)
    if (areRecordsBehind() || (isMissed && !editedRecords().includes(record))) patchTimesheet(id, sent)
    return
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
    ...sent,
    site: allocation?.site ?? null,
    workerRole: allocation?.shift?.workerRole ?? null,
    asset: allocation?.asset ?? null,
    trackingAllocation: allocation,
  })
}
