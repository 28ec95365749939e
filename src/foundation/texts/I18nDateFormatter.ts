import { DateTime, type DateTimeFormatOptions } from 'luxon'

/** A pattern, or descriptions for the locale, whose texts are joined by a blank. */
export type NamedFormat = string | DateTimeFormatOptions | DateTimeFormatOptions[]
export type NamedFormats = Record<string, NamedFormat>
type Kind = 'date' | 'time' | 'datetime'
type DateValue = string | Date | DateTime

const ServerFormatType = { DATE: 0, TIME: 1, DATETIME: 2, DATETIME_EXPRESSION: 3 } as const
type ServerFormatType = (typeof ServerFormatType)[keyof typeof ServerFormatType]

const LOCAL = "yyyy-MM-dd'T'HH:mm:ss"
const serverPatterns: Record<ServerFormatType, string> = {
  [ServerFormatType.DATE]: "yyyy-MM-dd'T00:00:00'",
  [ServerFormatType.TIME]: "'0000-01-01T'HH:mm:ss",
  [ServerFormatType.DATETIME]: LOCAL,
  [ServerFormatType.DATETIME_EXPRESSION]: `${LOCAL}'Z'`,
}

const defaults: Record<Kind, NamedFormats> = {
  date: { short: DateTime.DATE_SHORT, medium: DateTime.DATE_MED, long: DateTime.DATE_FULL },
  time: { short: DateTime.TIME_SIMPLE, long: DateTime.TIME_WITH_SECONDS },
  datetime: { short: DateTime.DATETIME_SHORT, medium: DateTime.DATETIME_MED, long: DateTime.DATETIME_FULL },
}

/** For hosts of the forms engine: formats date-times by their named formats. The app takes `#/util/dates`. */
export class I18nDateFormatter {
  readonly ServerFormatType = ServerFormatType
  readonly formats: Record<Kind, NamedFormats>

  constructor(options: Partial<Record<Kind, NamedFormats>> = {}) {
    this.formats = {
      date: { ...defaults.date, ...options.date },
      time: { ...defaults.time, ...options.time },
      datetime: { ...defaults.datetime, ...options.datetime },
    }
  }

  isValidDate(value: unknown): value is Date | DateTime {
    return (value instanceof Date || DateTime.isDateTime(value)) && !Number.isNaN(value.valueOf())
  }

  parse(value: unknown, inputFormat?: string, toUTC = false): DateTime {
    const read = (text: string) =>
      inputFormat ? DateTime.fromFormat(text, inputFormat) : DateTime.fromISO(text)
    const date = typeof value === 'string' ? read(value) : value
    if (!this.isValidDate(date)) throw new Error('Invalid Date provided.')
    const time = DateTime.isDateTime(date) ? date : DateTime.fromJSDate(date)
    return toUTC ? time.toUTC() : time
  }

  format(kind: Kind, name: string, value: DateValue, inputFormat?: string): string {
    const time = this.parse(value, inputFormat)
    const format = this.formats[kind][name]
    if (typeof format === 'string') return time.toFormat(format)
    return [format]
      .flat()
      .map((description) => time.toLocaleString(description))
      .join(' ')
  }

  date = (name: string, value: DateValue, inputFormat?: string) =>
    this.format('date', name, value, inputFormat)
  time = (name: string, value: DateValue, inputFormat?: string) =>
    this.format('time', name, value, inputFormat)
  datetime = (name: string, value: DateValue, inputFormat?: string) =>
    this.format('datetime', name, value, inputFormat)

  toServerFormat(type: ServerFormatType, value: DateValue, inputFormat?: string): string {
    if (!Object.hasOwn(serverPatterns, type)) throw new Error('Invalid type provided')
    const inUTC = type === ServerFormatType.DATETIME_EXPRESSION
    return this.parse(value, inputFormat, inUTC).toFormat(serverPatterns[type])
  }
}
