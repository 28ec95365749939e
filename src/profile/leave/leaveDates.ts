import { DateTime } from 'luxon'
import { formatFullDate, isoDatePart } from '#/util/dates'
import { dateInWords } from '#/util/inWords'

/*
 * Leave is about days. They count as they are written, wherever the device is: as moments they would be other days in
 * Sydney than in Denver.
 */

interface Leave {
  startAt: string
  endAt: string
}

const format = (time: string, pattern: string) => dateInWords(DateTime.fromISO(isoDatePart(time)), pattern)

const joined = (start: string, end: string) => (start === end ? start : `${start} - ${end}`)

/** "3 May", or "30 Apr - 2 May". */
export const shortLeaveDates = ({ startAt, endAt }: Leave): string =>
  joined(format(startAt, 'd LLL'), format(endAt, 'd LLL'))

/** "May 3, 2024", in the words of the app's language; empty while a date is missing. */
export const fullLeaveDates = ({ startAt, endAt }: Partial<Leave>): string =>
  startAt && endAt ? joined(formatFullDate(isoDatePart(startAt)), formatFullDate(isoDatePart(endAt))) : ''

/** "MAY 2024" */
export const leaveMonth = ({ startAt }: Pick<Leave, 'startAt'>): string =>
  format(startAt, 'LLL yyyy').toUpperCase()

/** The whole of both days. */
export const toLeaveTimes = (startDate: string, endDate: string): Leave => ({
  startAt: `${startDate}T00:00:00Z`,
  endAt: `${endDate}T23:59:59Z`,
})
