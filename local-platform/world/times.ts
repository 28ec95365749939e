import { DateTime } from 'luxon'
import { Refusal } from '../http'

/** With the offset of the time's own zone: "+00:00", never "Z". */
export const stamp = (time: DateTime): string => time.toFormat("yyyy-MM-dd'T'HH:mm:ssZZ")

export const instant = (text: string): number => DateTime.fromISO(text).toMillis()

/** The clock on the wall where the text was written */
export const wallClock = (text: string): string => text.slice(0, 19)

export const dayOf = (text: string): string => text.slice(0, 10)

export const hoursBetween = (start: string, end: string): number =>
  (instant(end) - instant(start)) / 3_600_000

/** A time that came in, in the offset in which it was written; one without an offset was meant in `zone`. */
export function received(text: string, zone: string): string {
  const time = DateTime.fromISO(text, { zone })
  if (!time.isValid || !text.includes('T')) throw new Refusal(400, `"${text}" is not a time`)
  if (/[Zz]$/.test(text)) return `${text.slice(0, -1)}+00:00`
  return /[+-]\d\d:?\d\d$/.test(text) ? text : `${text}${time.toFormat('ZZ')}`
}
