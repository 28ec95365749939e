import { DateTime } from 'luxon'
import { AppStore } from '#/state/stores/AppStore'
import { daysInRange } from '#/util/dates'
import type { DateIndicators, DayIndicator } from '#/components/kit/DayIndicator'
import { getFetchPolicy } from '#/data/dashboard/cachePersistence'
import { cacheId } from '#/data/dashboard/cacheId'
import { type DateRange, dailyLogFetchDays } from '#/data/dashboard/dailyLogRange'
import { dashboardCache } from '#/data/dashboard/dashboardCache'
import {
  type DailyLogFragment,
  fragments,
  getDailyLog,
  getPayableHours,
  type TimesheetStatusV2,
} from '#/data/dashboard/documents'

const week = { days: dailyLogFetchDays }
const around = (date: DateTime) => ({ start: date.minus(week), end: date.plus(week) })

/** The days whose hours the header has asked for; lasts as long as the app is open. */
let payableHoursWindow = around(DateTime.now())

const toRange = (start: DateTime, end: DateTime): DateRange => ({
  startAt: start.toISODate()!,
  endAt: end.toISODate()!,
})

const readDay = (date: string): DailyLogFragment | null =>
  dashboardCache().readFragment({
    id: cacheId('DailyLog', date),
    fragment: fragments.dailyLog,
    fragmentName: 'dailyLog',
  })

const mapDays = <Value>({ start, end }: typeof payableHoursWindow, read: (date: string) => Value) =>
  Object.fromEntries(
    daysInRange(start.startOf('day'), end).map((day) => [day.toISODate()!, read(day.toISODate()!)]),
  )

/** The paid hours of each day of the window, by date, once these days are here. */
export async function loadPayableHours(
  range: DateRange = toRange(payableHoursWindow.start, payableHoursWindow.end),
): Promise<Record<string, number>> {
  try {
    await AppStore.graphClient!.query({
      query: getPayableHours,
      variables: { ...range },
      fetchPolicy: getFetchPolicy(getDailyLog),
    })
  } catch (error) {
    console.error('[gt]: Unable to load the hours:', error)
  }
  return mapDays(payableHoursWindow, (date) => readDay(date)?.payableHours ?? 0)
}

/** Moves the window with the days that come into view; nothing when the day is well inside. */
export function extendPayableHours(date: DateTime): Promise<Record<string, number>> | undefined {
  const { start, end } = payableHoursWindow
  if (date > start && date < end) return undefined
  const earlier = start.minus(week)
  const later = end.plus(week)
  if (date < earlier || date > later) {
    payableHoursWindow = around(date)
    return loadPayableHours()
  }
  const isBefore = date <= start
  payableHoursWindow = isBefore ? { start: earlier, end } : { start, end: later }
  return loadPayableHours(isBefore ? toRange(earlier, start) : toRange(end, later))
}

const indicatorOf: Record<TimesheetStatusV2, DayIndicator> = {
  STARTED: 'inProgress',
  PENDING_SUBMISSION: 'pending',
  SUBMITTED: 'completed',
  APPROVED: 'confirmed',
}

/** The dots of the days that have timesheets, as far as the device knows them. */
export function getDayIndicators(start: DateTime, end: DateTime): DateIndicators {
  const days = mapDays({ start, end }, (date) => {
    const timesheets = (readDay(date)?.feed ?? []).filter((item) => item.__typename === 'Timesheet')
    return [...new Set(timesheets.flatMap(({ statusV2 }) => (statusV2 ? indicatorOf[statusV2] : [])))]
  })
  return Object.fromEntries(Object.entries(days).filter(([, dots]) => dots.length > 0))
}

/** The same, after a month was asked for. */
export async function loadDayIndicators(start: DateTime, end: DateTime): Promise<DateIndicators> {
  try {
    await AppStore.graphClient!.query({
      query: getDailyLog,
      variables: { ...toRange(start, end) },
      fetchPolicy: getFetchPolicy(getDailyLog),
    })
    return getDayIndicators(start, end)
  } catch (error) {
    console.error('[gt]: Unable to load the days of the calendar:', error)
    return {}
  }
}
