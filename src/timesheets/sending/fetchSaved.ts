import type { Reference, StoreObject } from '@apollo/client'
import { AppStore } from '#/state/stores/AppStore'
import { NoAnswer, STUMBLES } from '#/offline/queue/outcome'
import type { QueuedChange } from '#/offline/queue/queuedChange'
import { rawRecord } from '#/data/dashboard/cache/rawRecord'
import { cacheId, cacheKey } from '#/data/dashboard/cacheId'
import { dashboardCache } from '#/data/dashboard/dashboardCache'
import {
  type ActivityTimeInput,
  AllocationStatusName,
  getPlaces,
  getSavedTimesheets,
  type SavedTimesheetFragment as Saved,
} from '#/data/dashboard/documents'
import { toOutcome } from '#/data/dashboard/graphErrors'
import { writeCacheFields } from '#/data/dashboard/writeCacheFields'
import { descending } from '#/data/queryapi/fetching/ListQueryParams'
import { ask } from '#/data/queryapi/writes/findArrived'
import { isoDatePart } from '#/util/dateFormatters'
import { rangesOverlap } from '#/util/timeRanges'
import { moveBetweenDays } from '../record/days'
import type { TimesheetInput } from './trackSent'

/** How often a question had no answer before. */
type Asked = Pick<QueuedChange, 'unanswered'>

/** Nothing when the server does not tell. */
async function unlessRefused<Row>(
  answer: Promise<Row | null | undefined>,
  { unanswered = 0 }: Asked = {},
): Promise<Row | null | undefined> {
  try {
    return await answer
  } catch (error) {
    const outcome = toOutcome(error)
    if (outcome instanceof NoAnswer) throw outcome
    if (unanswered < STUMBLES) throw new NoAnswer(outcome.message, { cause: error })
    // It never does. Hours as this device knows them are better than none.
    console.error('[gt]: Unable to ask for saved timesheets:', error)
    return undefined
  }
}

/** A day's timesheets as the server has them. */
export async function fetchSaved(date: unknown, asked?: Asked): Promise<readonly Saved[]> {
  const answer = AppStore.graphClient!.query({
    query: getSavedTimesheets,
    variables: { date: String(date) },
    fetchPolicy: 'no-cache',
  })
  return (await unlessRefused(answer, asked))?.data?.workerDay?.timesheets ?? []
}

/** On which day the server has a timesheet. */
async function dayOf(timesheetId: number, asked?: Asked): Promise<string | undefined> {
  const question = ask<{ submitted_date: string }>('Timesheets', 'submitted_date', { id: timesheetId })
  const [there] = (await unlessRefused(question, asked)) ?? []
  return there && isoDatePart(there.submitted_date)
}

/** The worker's latest timesheets, the newest first, whatever their day. */
export async function* fetchNewest(asked?: Asked): AsyncGenerator<Saved> {
  const options = { order_by: descending('id'), limit: 20 }
  const question = ask<{ id: number; submitted_date: string }>('Timesheets', 'id submitted_date', { options })
  for (const { id, submitted_date } of (await unlessRefused(question, asked)) ?? []) {
    const saved = (await fetchSaved(isoDatePart(submitted_date), asked)).find(
      ({ timesheetId }) => timesheetId === id,
    )
    if (saved) yield saved
  }
}

/** Somebody has moved a timesheet to another day: it stands there on the device as well. */
export function moveToDay(record: string, day: unknown): void {
  const date = rawRecord(dashboardCache(), record)?.date
  writeCacheFields(record, { date: day })
  moveBetweenDays(cacheKey(record), date, day)
}

/**
 * For a timesheet that is not in the day that was `searched`: the office may have moved it. Then it moves on the device as
 * well, unless somebody who asked in the same moment has moved it already, and the new day is given.
 */
export async function followToNewDay(
  record: string,
  searched: unknown,
  asked?: Asked,
): Promise<string | undefined> {
  const { timesheetId, serverVersion } = rawRecord(dashboardCache(), record) ?? {}
  if (!serverVersion) return undefined
  const day = await dayOf(Number(timesheetId), asked)
  if (!day || day === searched) return undefined
  moveToDay(record, day)
  return day
}

/** The shift of an allocation, as the device knows it. */
export function shiftOf(allocationId: string): StoreObject | undefined {
  const read = (name: string) => rawRecord(dashboardCache(), name)
  const shift = read(cacheId('TrackingAllocation', allocationId))?.shift as Reference | null | undefined
  return shift ? read(shift.__ref) : undefined
}

interface Place {
  /** Who was taken off a shift and put on again since has another one. */
  allocationId: string
  /** The timesheet of the shift, whatever its date: who comes after midnight has it on the new day. */
  saved?: Saved
  /** The shift is no longer there for the worker, or was moved away from their hours. */
  isGone: boolean
}

/** The worker's place on the shift for which a timesheet is made, as it is by now. */
export async function fetchPlace(
  allocationId: string,
  { date, activityTimes }: TimesheetInput,
  asked?: Asked,
): Promise<Place> {
  const known = shiftOf(allocationId)
  const answer = AppStore.graphClient!.query({
    query: getPlaces,
    variables: { date: known ? isoDatePart(String(known.startAt)) : date },
    fetchPolicy: 'no-cache',
  })
  const places = (await unlessRefused(answer, asked))?.data?.workerDay?.trackingAllocations
  if (!places) return { allocationId, isGone: false }
  const place =
    places.find(({ id }) => id === allocationId) ??
    places.find(({ shift }) => !!known && shift?.id === known.id)
  const isWorked = ({ timeRange }: ActivityTimeInput) =>
    !!timeRange && !!place?.shift && rangesOverlap(timeRange, place.shift)
  const timesheetId = place?.timesheetId
  const saved = timesheetId
    ? (await fetchSaved((await dayOf(timesheetId, asked)) ?? date, asked)).find(
        (other) => other.timesheetId === timesheetId,
      )
    : undefined
  return {
    allocationId: place?.id ?? allocationId,
    saved,
    isGone: place?.status?.name === AllocationStatusName.Declined || !activityTimes?.some(isWorked),
  }
}
