import { DateTime } from 'luxon'
import { PlatformSettingKey } from '#/state/settings/platformSettings'
import { AppStore } from '#/state/stores/AppStore'
import { earliestStart, hoursBetween, type TimeRange } from '#/util/timeRanges'
import { cacheId } from '#/data/dashboard/cacheId'
import { dashboardCache } from '#/data/dashboard/dashboardCache'
import { fragments } from '#/data/dashboard/documents'
import { isTimed, type TimesheetEntry } from '../record/entries'

const toText = (time: DateTime) => time.toISO({ suppressMilliseconds: true })!
/** The other times of the timesheet have it too. */
const inOwnOffset = (time: string) => DateTime.fromISO(time, { setZone: true })

/** The minutes of a break that the tenant expects. */
export const defaultBreakMinutes = (): number =>
  Number(AppStore.platformSettings[PlatformSettingKey.defaultTimesheetBreaktime]) || 0

/** Where a new entry of a day goes: after the last timesheet, or in the first hour of a usual day. */
function defaultNewActivityRange(date: string): TimeRange {
  const day = DateTime.fromISO(date).startOf('day')
  const log = dashboardCache().readFragment({
    id: cacheId('DailyLog', day.toISODate()!),
    fragment: fragments.dailyLog,
    fragmentName: 'dailyLog',
  })
  const last = log?.feed?.findLast((item) => item.__typename === 'Timesheet')
  if (!last?.startAt || !last.endAt)
    return { startAt: toText(day.set({ hour: 8 })), endAt: toText(day.set({ hour: 9 })) }
  const end = DateTime.fromISO(last.endAt)
  if (end >= day.plus({ days: 1 })) return { startAt: last.startAt, endAt: last.endAt }
  return { startAt: last.endAt, endAt: toText(end.plus({ hours: 1 })) }
}

/** After how many hours of work a break is due. */
const BREAK_AFTER_HOURS = 4

export function getDefaultActivityStartAt(
  isBreak: boolean,
  date: string,
  entries: readonly TimesheetEntry[],
): string {
  const last = entries.findLast(isTimed)
  if (!last) return defaultNewActivityRange(date).startAt
  const hours = entries.filter(isTimed).reduce((total, entry) => total + hoursBetween(entry), 0)
  if (!isBreak || hours <= BREAK_AFTER_HOURS) return last.endAt
  return toText(inOwnOffset(earliestStart(entries)!).plus({ hours: BREAK_AFTER_HOURS }))
}

export const getDefaultActivityEndAt = (startAt: string, isBreak: boolean): string =>
  toText(inOwnOffset(startAt).plus({ minutes: isBreak ? defaultBreakMinutes() : 60 }))
