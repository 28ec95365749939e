import { Info, Settings, type DateTime, type DateTimeFormatOptions } from 'luxon'
import { plainBlanks } from './plainBlanks'

const isEnglish = (locale: string | null): boolean => !locale || locale.startsWith('en')

/** What the signs of a pattern stand for. */
const meanings: Record<string, DateTimeFormatOptions> = {
  ccc: { weekday: 'short' },
  cccc: { weekday: 'long' },
  d: { day: 'numeric' },
  dd: { day: '2-digit' },
  LLL: { month: 'short' },
  LLLL: { month: 'long' },
  yy: { year: '2-digit' },
  yyyy: { year: 'numeric' },
}

/** A date as the pattern has it in English. Other languages put the same parts in an order of their own. */
export function dateInWords(date: DateTime, english: string): string {
  if (isEnglish(date.locale)) return date.toFormat(english)
  const parts = english.split(/\W+/).map((sign) => meanings[sign])
  return plainBlanks(date.toLocaleString(Object.assign({}, ...parts)))
}

/** For the head of a narrow column, Monday first. */
export const weekdayLetters = (english = Info.weekdays('narrow', { locale: 'en' })): readonly string[] =>
  isEnglish(Settings.defaultLocale) ? english : Info.weekdays('narrow')

/** "AM" right behind the time in English, " a. m." in Spanish. */
export function halfOfDay(hour: number): string {
  const half = Info.meridiems()[hour < 12 ? 0 : 1]!
  return isEnglish(Settings.defaultLocale) ? half : ` ${plainBlanks(half)}`
}

/** 7.75 hours as "7hrs 45mins", or "7 h 45 min"; none as "-" */
export function hoursInWords(hours: number): string {
  const minutes = Math.round(hours * 60)
  if (minutes === 0) return '-'
  const rest = minutes % 60
  return [inUnits(Math.floor(minutes / 60), 'hour'), ...(rest ? [inUnits(rest, 'minute')] : [])].join(' ')
}

const englishUnits = { hour: 'hr', minute: 'min' }

function inUnits(value: number, unit: keyof typeof englishUnits): string {
  const locale = Settings.defaultLocale
  if (isEnglish(locale)) return `${value}${englishUnits[unit]}${value === 1 ? '' : 's'}`
  return plainBlanks(new Intl.NumberFormat(locale, { style: 'unit', unit }).format(value))
}

/** 1200 as "1,200", or "1 200". Before a language is chosen there is none. */
export const formatNumber = (value: number): string =>
  plainBlanks(value.toLocaleString(Settings.defaultLocale || undefined))
