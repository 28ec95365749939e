import { DateTime } from 'luxon'
import { nextTurn } from '#/util/turns'
import type { DateIndicators, DayIndicator } from '#/components/kit/DayIndicator'
import { cacheId } from '#/data/dashboard/cacheId'
import { dailyLogFetchDays, type DateRange, datesOf } from '#/data/dashboard/dailyLogRange'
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

/** The days of the window, once the server was asked for those that the device lacks. */
export async function loadPayableHours(
  range: DateRange = toRange(payableHoursWindow.start, payableHoursWindow.end),
): Promise<DateRange> {
  await loadDailyLogRange(range)
  await nextTurn()
  return toRange(payableHoursWindow.start, payableHoursWindow.end)
}

/** Moves the window with the days that come into view; nothing when the day is well inside. */
export function extendPayableHours(date: DateTime): Promise<DateRange> | undefined {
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
  const dotsOf = (date: string) => {
    const day = dashboardCache().readFragment({
      id: cacheId('DailyLog', date),
      fragment: fragments.dailyLog,
      fragmentName: 'dailyLog',
    })
    const timesheets = (day?.feed ?? []).filter((item) => item.__typename === 'Timesheet')
    return [...new Set(timesheets.flatMap(({ statusV2 }) => (statusV2 ? indicatorOf[statusV2] : [])))]
  }
  const days = datesOf(toRange(start, end)).map((date) => [date, dotsOf(date)] as const)
  return Object.fromEntries(days.filter(([, dots]) => dots.length > 0))
}

/** The same, after a month was asked for. */
export async function loadDayIndicators(start: DateTime, end: DateTime): Promise<DateIndicators> {
  await loadDailyLogRange(toRange(start, end))
  return getDayIndicators(start, end)
}
