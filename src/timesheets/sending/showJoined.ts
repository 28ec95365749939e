import { queuedChanges } from '#/offline/queue/lookups'
import type { QueuedGraphOperation } from '#/offline/queue/queuedChange'
import { cacheKey } from '#/data/dashboard/cacheId'
import { dashboardCache } from '#/data/dashboard/dashboardCache'
import { patchRecord } from '#/data/dashboard/patchRecord'
import { isSameVersion, type TimesheetVersion, versionOf } from '../merging/mergeTimesheets'
import { toContent } from '../record/fields'
import { toEntries } from '../record/fromInputs'
import { patchTimesheet, readTimesheet } from '../record/timesheet'
import { inputOf } from './queuedTimesheets'

/** The record is still as the change has sent it, and no other change waits behind it. */
function isUntouched({ cacheId: record, queueId, operation }: QueuedGraphOperation): boolean {
  const timesheet = readTimesheet(cacheKey(record))
  const hasFollower = queuedChanges()
    .graphOperationServices.map((change) => change.getSnapshot().context)
    .some((other) => other.cacheId === record && other.queueId !== queueId)
  return !!timesheet && !hasFollower && isSameVersion(toContent(timesheet), inputOf(operation))
}

/**
 * Brings the record in line with what the server has taken: `joined` is the change with what was done elsewhere. An
 * `isUnsigned` one has lost its signature on the way.
 */
export function showJoined(
  change: QueuedGraphOperation,
  joined: TimesheetVersion | undefined,
  isUnsigned: boolean,
): void {
  const { cacheId: record, operation } = change
  const sent = versionOf(inputOf(operation))
  const entries = joined ? toEntries(joined.activityTimes ?? []) : []
  const canShow = !!joined && isUntouched(change) && entries.every(({ activity }) => activity)
  if (canShow && !isSameVersion(joined, sent))
    patchTimesheet(cacheKey(record), { activities: entries, comments: joined.comments ?? '' })
  if (isUnsigned) patchRecord(record, { completedAt: null, signature: null, signatureName: null })
  const { activityTimes, comments } = canShow ? joined : sent
  dashboardCache().keepServerVersion(record, { ...sent, activityTimes, comments })
}
