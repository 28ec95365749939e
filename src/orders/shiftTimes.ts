import { formatFullDate, formatIsoTime, formatTimeRange, isoDatePart } from '#/util/dates'

type Time = string | null

/**
 * When a shift is, by the clock of its site: "7:00 AM - 3:30 PM"; an end on another day comes with its date. The texts
 * may carry their offset or not.
 */
export function shiftTimeRangeText(startAt: Time, endAt: Time): string {
  if (!startAt || !endAt) return ''
  const endDay = isoDatePart(endAt)
  if (isoDatePart(startAt) === endDay) return formatTimeRange(startAt, endAt)
  return `${formatIsoTime(startAt)} - ${formatFullDate(endDay)}, ${formatIsoTime(endAt)}`
}

/** Shifts under the days on which they start at their site; days and shifts stay in the order of the list. */
export function shiftsByDate<Shift extends { startAt: Time }>(
  shifts: readonly Shift[],
): [day: string, shifts: Shift[]][] {
  const days = new Map<string, Shift[]>()
  for (const shift of shifts) {
    if (!shift.startAt) continue
    const day = isoDatePart(shift.startAt)
    days.set(day, [...(days.get(day) ?? []), shift])
  }
  return [...days]
}
