import { DateTime } from 'luxon'
import { daysInRange } from '#/util/dates'
import { nextTurn } from '#/util/turns'
import type { DateIndicators, DayIndicator } from '#/components/kit/DayIndicator'
import { cacheId } from '#/data/dashboard/cacheId'
import { type DateRange, dailyLogFetchDays } from '#/data/dashboard/dailyLogRange'
import { dashboardCache } from '#/data/dashboard/dashboardCache'
import { fragments, type TimesheetStatusV2 } from '#/data/dashboard/documents'
import { loadDailyLogRange } from './loadDays'

const week = { days: dailyLogFetchDays }
const around = (date: DateTime) => ({ start: date.minus(week), end: date.plus(week) })

/** The days whose hours the header has asked for; lasts as long as the app is open. */
let payableHoursWindow = around(DateTime.now())

const toRange = (start: DateTime, end: DateTime): DateRange => ({
  startAt: start.toISODate()!,
  endAt: end.toISODate()!,
})

const mapDays = <Value>({ start, end }: typeof payableHoursWindow, read: (date: string) => Value) =>
  Object.fromEntries(
    daysInRange(start.startOf('day'), end).map((day) => [day.toISODate()!, read(day.toISODate()!)]),
  )

/** The paid hours of each day of the window, by date, once these days are here. */
export async function loadPayableHours(
  range: DateRange = toRange(payableHoursWindow.start, payableHoursWindow.end),
): Promise<Record<string, number>> {
  await loadDailyLogRange(range)
  await nextTurn()
  const cache = dashboardCache()
  return mapDays(
    payableHoursWindow,
    (date) =>
      cache.readFragment({
        id: cacheId('DailyLog', date),
        fragment: fragments.dailyLogHours,
        fragmentName: 'dailyLogHours',
      })?.payableHours ?? 0,
  )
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
    const day = dashboardCache().readFragment({
      id: cacheId('DailyLog', date),
      fragment: fragments.dailyLog,
      fragmentName: 'dailyLog',
    })
    const timesheets = (day?.feed ?? []).filter((item) => item.__typename === 'Timesheet')
    return [...new Set(timesheets.flatMap(({ statusV2 }) => (statusV2 ? indicatorOf[statusV2] : [])))]
  })
  return Object.fromEntries(Object.entries(days).filter(([, dots]) => dots.length > 0))
}

/** The same, after a month was asked for. */
export async function loadDayIndicators(start: DateTime, end: DateTime): Promise<DateIndicators> {
  await loadDailyLogRange(toRange(start, end))
  return getDayIndicators(start, end)
}
