import { DateTime } from 'luxon'
import { Refusal } from '../http'

const FORMAT = "yyyy-MM-dd'T'HH:mm:ssZZ"

/** With the offset of the time's own zone, "+00:00" and never "Z". */
export const stamp = (time: DateTime): string => time.toFormat(FORMAT)

export const instant = (text: string): number => DateTime.fromISO(text).toMillis()

/** The clock on the wall where the text was written: texts of this form compare in the order of time. */
export const wallClock = (text: string): string => text.slice(0, 19)

export const dayOf = (text: string): string => text.slice(0, 10)

export const hoursBetween = (start: string, end: string): number => (instant(end) - instant(start)) / 3_600_000

/**
 * A time that came in, kept in the offset in which it was written. One without an offset is read in `zone`; what is no
 * time is refused.
 */
export function received(text: string, zone: string): string {
  const time = DateTime.fromISO(text, { setZone: true, zone })
  if (!time.isValid) throw new Refusal(400, `"${text}" is not a time`)
  return stamp(time)
}

export function receivedDay(text: string): string {
  const day = DateTime.fromISO(text)
  if (!/^\d{4}-\d\d-\d\d$/.test(text) || !day.isValid) throw new Refusal(400, `"${text}" is not a date`)
  return text
}
