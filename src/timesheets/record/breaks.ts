import type { Reference } from '@apollo/client'
import { FeatureFlags } from '#/state/flags/featureFlags'
import { makeLocalOnlyId, randomLocalNumber } from '#/util/localIds'
import { sessionVar } from '#/util/sessionVar'
import { rawRecord } from '#/data/dashboard/cache/rawRecord'
import { cacheId } from '#/data/dashboard/cacheId'
import { dashboardCache } from '#/data/dashboard/dashboardCache'
import {
  type ActivityEntityFragment,
  type BreakFragment,
  getSystemBreakActivity as query,
} from '#/data/dashboard/documents'
import { writeCacheFields } from '#/data/dashboard/writeCacheFields'
import { hoursBetween } from '#/util/timeRanges'
import { completedBreaks, isBreak, type TimesheetEntry } from './entries'
import { appendActivity, deleteTimesheetActivity } from './edits'
import { withOffsets } from './zones'

/** The tenant's break activity, as far as the device knows the activities. */
export const getSystemBreakActivity = (): ActivityEntityFragment | null =>
  dashboardCache().readQuery({ query })?.systemBreakActivity ?? null

/** Breaks are entered with their times, unless one was entered by its minutes. */
export const needsDetailedBreak = (entries: readonly TimesheetEntry[]): boolean =>
  FeatureFlags.daily_log_detailed_break.isEnabled() &&
  !entries.some((entry) => isBreak(entry) && entry.minutes)

export const makeBreak = (fields: Pick<BreakFragment, 'startAt' | 'endAt' | 'minutes'>): BreakFragment => ({
  __typename: 'Break',
  id: makeLocalOnlyId(),
  timesheetTimeId: randomLocalNumber(),
  activity: getSystemBreakActivity(),
  ...fields,
})

/** The one break of which only the minutes are known. */
export function setUntimedBreakMinutes(id: string, minutes: number): void {
  const cache = dashboardCache()
  const timesheet = rawRecord(cache, cacheId('Timesheet', id))
  if (!timesheet) throw new Error('Timesheet not found')
  // Without minutes a break is not among the entries that are read.
  const entries = (timesheet.activities ?? []) as unknown as readonly Reference[]
  const untimed = entries.find(({ __ref }) => {
    const entry = rawRecord(cache, __ref)
    return entry?.__typename === 'Break' && !entry.startAt
  })
  if (untimed) writeCacheFields(untimed.__ref, { minutes })
  else appendActivity(id, makeBreak({ startAt: null, endAt: null, minutes }))
}

/**
 * What all breaks of these entries together come to, as the worker says. Those that were timed count among it; when there was
 * less, the word of the worker takes their place.
 */
export function setBreakMinutes(id: string, entries: readonly TimesheetEntry[], minutes: number): void {
  const timed = completedBreaks(entries)
  const rest =
    minutes - timed.reduce((total, entry) => total + Math.round(hoursBetween(withOffsets(entry)) * 60), 0)
  if (rest < 0) deleteTimesheetActivity(id, entries, ...timed.map((entry) => entry.id))
  setUntimedBreakMinutes(id, rest < 0 ? minutes : rest)
}

/** The breaks that the app added by itself, so that the worker is told. */
export const autoAddedBreakIds = sessionVar<readonly string[]>([])
