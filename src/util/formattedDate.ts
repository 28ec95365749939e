import { DateTime } from 'luxon'
import { plainBlanks } from './plainBlanks'
import { tryOrDefault } from './tryOrDefault'

/** How much of an ISO text counts: what follows, an offset too, is passed over. */
const inputLengths = {
  /** YYYY-MM-DDTHH:mm */
  date: 16,
  /** HH:mm */
  shortTime: 5,
  /** YYYY-MM-DDTHH:mm:ss, the query API's local time */
  stringTime: 19,
  /** with its offset */
  timeZone: undefined,
  /** YYYY-MM-DD */
  datePicker: 10,
}
export type DateInputFormat = keyof typeof inputLengths

const longDate = (date: DateTime) => date.toLocaleString(DateTime.DATE_FULL)

const outputs = {
  day: (date: DateTime) => date.toFormat('cccc'),
  time: (date: DateTime) => date.toLocaleString(DateTime.TIME_SIMPLE),
  timePicker: (date: DateTime) => date.toFormat('HH:mm'),
  date: (date: DateTime) => date.toLocaleString({ year: 'numeric', month: '2-digit', day: '2-digit' }),
  stringDate: longDate,
  longStringDate: (date: DateTime) => date.toLocaleString(DateTime.DATE_HUGE),
  longStringDateTime: (date: DateTime) => `${longDate(date)}, ${date.toFormat('h:mm a').toLowerCase()}`,
  apiPost: (date: DateTime) => date.toFormat("yyyy-MM-dd'T'HH:mm:ssZZ"),
  datePicker: (date: DateTime) => date.toFormat('yyyy-MM-dd'),
}
export type DateOutputKind = keyof typeof outputs

/** How the older screens write times; the newer ones take `dateFormatters.ts`. */
export class FormattedDate {
  constructor(private readonly dateTime: DateTime) {}

  as(kind: DateOutputKind): string {
    return Object.hasOwn(outputs, kind) ? plainBlanks(outputs[kind](this.dateTime)) : 'Invalid Format'
  }

  getDateTime(): DateTime {
    return this.dateTime
  }
}

/** Without a value: now. */
export function makeFormattedDate(
  value?: string | null,
  format: DateInputFormat = 'stringTime',
): FormattedDate {
  if (!value) return new FormattedDate(DateTime.now())
  const text = format === 'shortTime' ? value.padStart(5, '0') : value
  return new FormattedDate(DateTime.fromISO(text.slice(0, inputLengths[format])))
}

export function wrapDateTime(dateTime: DateTime): FormattedDate {
  return new FormattedDate(dateTime)
}

/** "7:00 AM - 3:00 PM" of a record with the query API's local times; null when it can't be read. */
export function timeRangeText(record: { start_time: string; end_time: string }): string | null {
  return tryOrDefault(() =>
    [record.start_time, record.end_time]
      .map((text) => {
        const date = DateTime.fromISO(text.slice(0, inputLengths.stringTime))
        if (!date.isValid) throw new Error('No time')
        return wrapDateTime(date).as('time')
      })
      .join(' - '),
  )
}
