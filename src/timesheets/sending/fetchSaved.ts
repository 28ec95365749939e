import type { Reference, StoreObject } from '@apollo/client'
import { AppStore } from '#/state/stores/AppStore'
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
import { withOutcome } from '#/data/dashboard/graphErrors'
import { writeCacheFields } from '#/data/dashboard/writeCacheFields'
import { descending } from '#/data/queryapi/fetching/ListQueryParams'
import { ask } from '#/data/queryapi/writes/findArrived'
import { unlessRefused } from '#/data/writing/unlessRefused'
import { isoDatePart } from '#/util/dateFormatters'
import { rangesOverlap } from '#/util/timeRanges'
import { moveBetweenDays } from '../record/days'
import { moveTimesheetToDate } from '../record/edits'
import { readTimesheet } from '../record/timesheet'
import type { TimesheetInput } from './trackSent'

/** Nothing when the server does not tell: hours as this device knows them are better than none. */
const look = <Answer>(kind: string, answer: Promise<Answer>): Promise<Answer | undefined> =>
  unlessRefused(kind, () => withOutcome(answer))

/** A day's timesheets as the server has them. */
export async function fetchSaved(date: unknown): Promise<readonly Saved[]> {
  const answer = AppStore.graphClient!.query({
    query: getSavedTimesheets,
    variables: { date: String(date) },
    fetchPolicy: 'no-cache',
  })
  return (await look('the timesheets of a day', answer))?.data?.workerDay?.timesheets ?? []
}

/** One of them. */
export const fetchOne = async (timesheetId: number, date: unknown): Promise<Saved | undefined> =>
  (await fetchSaved(date)).find((saved) => saved.timesheetId === timesheetId)

/** On which day the server has a timesheet. */
export async function dayOf(timesheetId: number): Promise<string | undefined> {
  const question = ask<{ submitted_date: string }>('Timesheets', 'submitted_date', { id: timesheetId })
  const [there] = (await look('the day of a timesheet', question)) ?? []
  return there && isoDatePart(there.submitted_date)
}

/** The worker's latest timesheets, the newest first, whatever their day. Each costs a question. */
export async function* fetchNewest(isMeant: (id: number, date: string) => boolean): AsyncGenerator<Saved> {
  const options = { order_by: descending('id'), limit: 20 }
  const question = ask<{ id: number; submitted_date: string }>('Timesheets', 'id submitted_date', { options })
  for (const { id, submitted_date } of (await look('the newest timesheets', question)) ?? []) {
    const date = isoDatePart(submitted_date)
    const saved = isMeant(id, date) && (await fetchOne(id, date))
    if (saved) yield saved
  }
}

/** Somebody has moved a timesheet to another day: it stands there on the device as well, with its hours. */
export function moveToDay(record: string, day: string): void {
  const id = cacheKey(record)
  const date = rawRecord(dashboardCache(), record)?.date
  if (readTimesheet(id)) moveTimesheetToDate(id, day)
  else writeCacheFields(record, { date: day })
  moveBetweenDays(id, date, day)
}

/**
 * For a timesheet that is not in the day that was `searched`: the office may have moved it. Then it moves on the device as
 * well, unless somebody who asked in the same moment has moved it already, and the new day is given.
 */
export async function followToNewDay(
  record: string,
  timesheetId: number,
  searched: unknown,
): Promise<string | undefined> {
  const day = await dayOf(timesheetId)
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
): Promise<Place> {
  const known = shiftOf(allocationId)
  const answer = AppStore.graphClient!.query({
    query: getPlaces,
    variables: { date: known ? isoDatePart(String(known.startAt)) : date },
    fetchPolicy: 'no-cache',
  })
  const places = (await look('the places of a day', answer))?.data?.workerDay?.trackingAllocations
  if (!places) return { allocationId, isGone: false }
  const place =
    places.find(({ id }) => id === allocationId) ??
    places.find(({ shift }) => !!known && shift?.id === known.id)
  const isWorked = ({ timeRange }: ActivityTimeInput) =>
    !!timeRange && !!place?.shift && rangesOverlap(timeRange, place.shift)
  const timesheetId = place?.timesheetId
  const saved = timesheetId ? await fetchOne(timesheetId, (await dayOf(timesheetId)) ?? date) : undefined
  return {
    allocationId: place?.id ?? allocationId,
    saved,
    isGone: place?.status?.name === AllocationStatusName.Declined || !activityTimes?.some(isWorked),
  }
}
