import { DateTime } from 'luxon'
import { makeLocalOnlyId, randomLocalNumber } from '#/util/localIds'
import {
  fixOvernightEnd,
  midpoint,
  rangesOverlap,
  roundToNearestMinute,
  type TimeRange,
} from '#/util/timeRanges'
import type {
  ActivityEntityFragment,
  BreakFragment,
  LabourFragment,
  TimesheetFragment,
} from '#/data/dashboard/documents'

/** A worked activity or a break. */
export type TimesheetEntry = LabourFragment | BreakFragment
type Times = Pick<TimesheetEntry, 'startAt' | 'endAt'>

const time = (text: string) => DateTime.fromISO(text).toMillis()
const minute = (text: string) => Math.floor(time(text) / 60_000)

/** An entry with both its times; a break may have its minutes alone. */
export const isTimed = <Entry extends TimesheetEntry>(entry: Entry): entry is Entry & TimeRange =>
  !!entry.startAt && !!entry.endAt

export const isBreak = (entry: TimesheetEntry): entry is BreakFragment => entry.__typename === 'Break'
export const isLabour = (entry: TimesheetEntry): entry is LabourFragment => entry.__typename === 'Labour'

export const completedBreaks = (entries: readonly TimesheetEntry[]): (BreakFragment & TimeRange)[] =>
  entries.filter(isBreak).filter(isTimed)

export const makeLabour = (
  startAt: string,
  endAt: string,
  activity: ActivityEntityFragment | null,
): LabourFragment => ({
  __typename: 'Labour',
  id: makeLocalOnlyId(),
  timesheetTimeId: randomLocalNumber(),
  startAt,
  endAt,
  activity,
})

/** An entry runs while its end equals its start. */
export const isOpen = ({ startAt, endAt }: Times): boolean => !!startAt && startAt === endAt

/** The entry that began last. What still runs did, whatever the clocks say in the night in which they are set back. */
export function getCurrentActivity(entries: readonly TimesheetEntry[]): TimesheetEntry | null {
  const open = entries.filter(isOpen)
  return (open.length > 0 ? open : entries).reduce<TimesheetEntry | null>((current, entry) => {
    if (!entry.startAt) return current
    return current && time(current.startAt!) >= time(entry.startAt) ? current : entry
  }, null)
}

export const isTimesheetInProgress = ({
  statusV2,
  activities,
}: Pick<TimesheetFragment, 'statusV2'> & { activities: readonly Times[] | null }): boolean =>
  statusV2 === 'STARTED' && !!activities?.some(isOpen)

export const isNegativePayableHours = (payableHours: number | null = 0): boolean => (payableHours ?? 0) < 0

/** Breaks of which only the minutes are known come first. */
export const sortActivitiesByStart = (entries: TimesheetEntry[]): TimesheetEntry[] =>
  entries.sort((a, b) => (a.startAt ? time(a.startAt) : 0) - (b.startAt ? time(b.startAt) : 0))

/** Whether two entries can be one: both have an activity, the same, and are work or breaks both. */
const isSameWork = (one: TimesheetEntry, other: TimesheetEntry): boolean =>
  !!one.activity &&
  one.activity.activityId === other.activity?.activityId &&
  one.__typename === other.__typename

/** Joins entries of one activity of which the later begins in the minute in which the earlier ends; one that runs goes on. */
export function mergeAdjacentActivities(sorted: readonly TimesheetEntry[]): TimesheetEntry[] {
  const result: TimesheetEntry[] = []
  for (const entry of sorted) {
    const last = result.at(-1)
    const touches =
      !!last?.endAt &&
      !!entry.startAt &&
      !isOpen(entry) &&
      minute(last.endAt) === minute(entry.startAt) &&
      isSameWork(last, entry)
    if (touches) result[result.length - 1] = { ...entry, startAt: last.startAt }
    else result.push(entry)
  }
  return result
}

/** The others without the time of the entry. One that encloses it comes back as two: before and after. */
export function splitActivitiesAround(
  entry: TimesheetEntry,
  others: readonly TimesheetEntry[],
): TimesheetEntry[] {
  if (!isTimed(entry)) return [...others]
  return others.flatMap((other) => {
    if (!isTimed(other) || !rangesOverlap(entry, other)) return other
    const before = time(other.startAt) < time(entry.startAt) ? [{ ...other, endAt: entry.startAt }] : []
    if (time(other.endAt) <= time(entry.endAt)) return before
    const after = { ...other, startAt: entry.endAt }
    if (before.length === 0) return after
    return [...before, { ...after, id: makeLocalOnlyId(), timesheetTimeId: randomLocalNumber() }]
  })
}

/** The entries with a new or edited one among them: no time is worked twice. */
export function insertActivity(entry: TimesheetEntry, entries: readonly TimesheetEntry[]): TimesheetEntry[] {
  const added = fixOvernightEnd(entry)
  const others = entries.filter(({ id }) => id !== entry.id)
  return mergeAdjacentActivities(sortActivitiesByStart([...splitActivitiesAround(added, others), added]))
}

/** The entries without one of them. Work on both sides of it closes the gap: as one entry, or half each. */
export function closeActivityGap(id: string, entries: readonly TimesheetEntry[]): TimesheetEntry[] {
  const others = entries.filter((entry) => entry.id !== id)
  const gap = entries.find((entry) => entry.id === id)
  if (!gap || !isTimed(gap)) return others
  const before = others.find(({ endAt }) => endAt && time(endAt) === time(gap.startAt))
  const after = others.find(({ startAt }) => startAt && time(startAt) === time(gap.endAt))
  if (!before || !after || !isLabour(before) || !isLabour(after)) return others
  const isSame = isSameWork(before, after)
  const middle = midpoint(DateTime.fromISO(gap.startAt), DateTime.fromISO(gap.endAt))
  const { zone } = DateTime.fromISO(gap.startAt, { setZone: true })
  const meeting = roundToNearestMinute(middle).setZone(zone).toISO({ suppressMilliseconds: true })!
  return others.flatMap((entry) => {
    if (entry === before) return { ...before, endAt: isSame ? after.endAt : meeting }
    if (entry === after) return isSame ? [] : { ...after, startAt: meeting }
    return entry
  })
}
