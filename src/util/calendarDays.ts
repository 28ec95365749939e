import { DateTime } from 'luxon'

/** The first and the last day that calendars and date strips offer. */
export function calendarBounds(): { earliest: DateTime; latest: DateTime } {
  const year = DateTime.now().year
  return { earliest: DateTime.local(year - 1, 1, 1), latest: DateTime.local(year + 1, 12, 31) }
}

/** Both ends included; a start after the end stands alone. */
export function daysInRange(start: DateTime, end: DateTime): DateTime[] {
  const days = [start]
  for (let day = start.plus({ days: 1 }); day <= end; day = start.plus({ days: days.length })) days.push(day)
  return days
}
