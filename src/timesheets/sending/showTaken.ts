import { graphOperationsOf } from '#/offline/queue/lookups'
import type { QueuedGraphOperation } from '#/offline/queue/queuedChange'
import { contextOf } from '#/offline/queue/running'
import { cacheKey } from '#/data/dashboard/cacheId'
import { dashboardCache } from '#/data/dashboard/dashboardCache'
import { writeCacheFields } from '#/data/dashboard/writeCacheFields'
import { isSameVersion, type TimesheetVersion, versionOf } from '../merging/mergeTimesheets'
import { toContent } from '../record/fields'
import { readTimesheet } from '../record/timesheet'
import { showVersion } from '../showVersion'
import { inputOf } from './queuedTimesheets'

/**
 * Brings the record in line with what the server has taken: `joined` is the change with what was done elsewhere. An
 * `isUnsigned` one has lost its signature on the way.
 */
export function showTakenVersion(
  { cacheId: record, queueId, operation }: QueuedGraphOperation,
  joined: TimesheetVersion | undefined,
  isUnsigned: boolean,
): void {
  const sent = versionOf(inputOf(operation))
  // Only these have all that shows of them; the others' rest comes with the day.
  const { activityTimes, comments } = joined ?? sent
  const version = { ...sent, activityTimes, comments }
  const timesheet = readTimesheet(cacheKey(record))
  const isLast = graphOperationsOf(record).every((change) => contextOf(change).queueId === queueId)
  const isUntouched = !!timesheet && isLast && isSameVersion(toContent(timesheet), inputOf(operation))
  const isShown = isUntouched && showVersion(timesheet, version)
  if (isUnsigned) writeCacheFields(record, { completedAt: null, signature: null, signatureName: null })
  dashboardCache().keepServerVersion(record, isShown ? version : sent)
}
