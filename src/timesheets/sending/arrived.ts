/*
 * Finds out whether a new timesheet has already reached the server, by comparing its input with
 * the saved timesheets of its day. Both sides are brought into one form of entry first, then
 * matched by shift and start or by their whole content. A match is answered with its ids in the
 * shape of the mutation's result, no match with undefined.
 */
import { AppStore } from '#/state/stores/AppStore'
import { decodeEntityId } from '#/offline/queue/lookups'
import {
  type AddTimesheetInput,
  getSavedTimesheets,
  type SaveDailyLogTimesheetMutation,
  type SavedTimesheetFragment,
} from '#/data/dashboard/documents'

/**
 * Compares moments, not texts: 08:00:20Z and 09:00:00+01:00 give the same number. A missing time
 * stays as it is.
 */
const minute = (time: string | null | undefined) => time && Math.round(Date.parse(time) / 60_000)

interface Entry {
  activityId?: string | number
  startAt?: string | null
  endAt?: string | null
  minutes?: number | null
}

/** Without a time only the minutes tell anything. */
const describe = ({ activityId = '', startAt, endAt, minutes }: Entry) =>
  [decodeEntityId(String(activityId)), minute(startAt), minute(endAt), startAt ? null : minutes].join()

/**
 * Empty comments equal null ones, and sorting makes the order of entries irrelevant, while a
 * repeated entry still counts.
 */
const contentOf = (
  { comments, location }: Pick<AddTimesheetInput, 'comments' | 'location'>,
  entries: readonly Entry[],
) => JSON.stringify([comments || null, location || null, entries.map(describe).sort()])

/**
 * Without any start this is Infinity, so two timesheets that have none agree.
 */
const startOf = (entries: readonly Entry[]) =>
  Math.min(...entries.map(({ startAt }) => minute(startAt) || Infinity))

/** A shift has one timesheet, which may have changed since; any other is known by all that it says. */
function isSame(input: AddTimesheetInput, arrived: SavedTimesheetFragment): boolean {
  const sent = (input.activityTimes ?? []).map((entry) => ({ ...entry, ...entry.timeRange }))
  const there = (arrived.activities ?? []).map((entry) => ({ ...entry, activityId: entry.activity?.id }))
  const { trackingAllocation: allocation } = arrived
  if (!input.allocationId) return !allocation && contentOf(input, sent) === contentOf(arrived, there)
  return (
    allocation?.trackingAllocationId === decodeEntityId(String(input.allocationId)) &&
    startOf(sent) === startOf(there)
  )
}

/** What the server would have answered to a new timesheet, if it has it. */
export async function findArrivedTimesheet(
  input: AddTimesheetInput,
): Promise<Pick<SaveDailyLogTimesheetMutation, 'addTimesheet'> | undefined> {
  // Past the cache both ways: only the server can tell what has arrived.
  const { data } = await AppStore.graphClient!.query({
    query: getSavedTimesheets,
    variables: { date: input.date },
    fetchPolicy: 'no-cache',
  })
  const found = data?.workerDay?.timesheets?.find((timesheet) => isSame(input, timesheet))
  if (!found) return undefined
  const { id, timesheetId } = found
  return {
    addTimesheet: { __typename: 'TimesheetPayload', timesheet: { __typename: 'Timesheet', id, timesheetId } },
  }
}
