import type { QueuedGraphOperation } from '#/offline/queue/queuedChange'
import { t } from '#/foundation/texts/translator'
import { rawRecord } from '#/data/dashboard/cache/rawRecord'
import { dashboardCache } from '#/data/dashboard/dashboardCache'
import {
  saveDailyLogTimesheet,
  type SavedTimesheetFragment,
  updateDailyLogTimesheet,
  type UpdateTimesheetInput,
} from '#/data/dashboard/documents'
import type { Request } from '#/data/dashboard/mutationServices'
import { haveSameEntries } from '../merging/mergeEntries'
import { mergeTimesheets, type TimesheetVersion } from '../merging/mergeTimesheets'
import { toServerVersion } from '../merging/serverVersion'
import { fetchSaved } from './fetchSaved'
import { toLocalTimeRange } from './inputs'
import { inputOf, isCreate, serverIdOf, tellServerId } from './queuedTimesheets'
import { noteRequest, withLatestWrite } from './overtaken'
import type { TimesheetInput } from './trackSent'

type Saved = SavedTimesheetFragment

/**
 * What is sent for a change of a timesheet. The worker may have gone on by another device, or the office corrected
 * something: a list of entries as this screen knew it would erase that. So the server is asked first, and gets what both
 * sides have made of the timesheet.
 */
export const toRequest = (change: QueuedGraphOperation): Promise<Request> =>
  isCreate(change.operation) ? toCreate(change) : toUpdate(change)

async function toCreate({ operation, cacheId: record }: QueuedGraphOperation): Promise<Request> {
  const input = inputOf(operation)
  const { date, allocationId } = input
  const isIt = ({ trackingAllocation: allocation }: Saved) => allocation?.id === allocationId
  const saved = allocationId ? await fetchSaved(date, isIt) : undefined
  if (!saved?.timesheetId) return { mutation: saveDailyLogTimesheet, variables: operation.variables }
  // The shift was begun by another device as well: it stays one timesheet.
  tellServerId(record, saved.timesheetId)
  return join(record, {}, input, saved)
}

async function toUpdate({ operation, cacheId: record }: QueuedGraphOperation): Promise<Request> {
  const timesheetId = serverIdOf(record, operation.variables.timesheetId)
  const date = rawRecord(dashboardCache(), record)?.date ?? operation.whileNew?.date
  const isIt = (other: Saved) => [other.id, other.timesheetId].includes(timesheetId as string)
  const saved = operation.base ? await fetchSaved(date, isIt) : undefined
  if (saved) return join(record, operation.base as TimesheetVersion, inputOf(operation), saved)
  return { mutation: updateDailyLogTimesheet, variables: { ...operation.variables, timesheetId } }
}

/** What was changed here since `base` and what was changed elsewhere, as one update. */
function join(record: string, base: TimesheetVersion, input: TimesheetInput, saved: Saved): Request {
  const { checkout, submit, coordinates, ...mine } = input
  const merged = mergeTimesheets(base, mine, withLatestWrite(record, saved))
  noteRequest(record, toServerVersion(saved)!, merged)
  const { activityTimes, assetTimes } = merged
  const leftAt = checkout && Date.parse(checkout.checkedOutAt)
  const isBackAtWork =
    leftAt && activityTimes!.some(({ timeRange }) => timeRange && Date.parse(timeRange.startAt) > leftAt)
  const isAsSigned = !submit || haveSameEntries(activityTimes!, mine.activityTimes ?? [])
  return {
    mutation: updateDailyLogTimesheet,
    variables: {
      timesheetId: saved.timesheetId,
      input: {
        ...merged,
        activityTimes: withZones(activityTimes),
        assetTimes: withZones(assetTimes),
        coordinates,
        allocationId: saved.trackingAllocation?.trackingAllocationId,
        // Who has gone on with the work elsewhere has not left.
        checkout: isBackAtWork ? undefined : checkout,
        submit: isAsSigned ? submit : undefined,
      } satisfies UpdateTimesheetInput,
    },
    objection: isAsSigned ? undefined : t('timesheet.changedElsewhere'),
  }
}

const withZones = <Item extends Pick<Entry, 'timeRange'>>(items: readonly Item[] | null = []): Item[] =>
  items!.map((item) => ({ ...item, timeRange: item.timeRange && toLocalTimeRange(item.timeRange) }))
type Entry = NonNullable<TimesheetVersion['activityTimes']>[number]
