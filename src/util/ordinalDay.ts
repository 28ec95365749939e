import type { DateTime } from 'luxon'
import { plainBlanks } from './plainBlanks'

const endings: Record<string, string> = { one: 'st', two: 'nd', few: 'rd', other: 'th' }
const english = new Intl.PluralRules('en', { type: 'ordinal' })

/** The day of the month as people say it: 1st, 1º, 1er. */
function ordinalDay({ day, locale }: DateTime): string {
  if (locale?.startsWith('es')) return `${day}º`
  if (locale?.startsWith('fr')) return day === 1 ? '1er' : String(day)
  return day + endings[english.select(day)]!
}

/** 7th May */
export const formatOrdinalDay = (date: DateTime): string =>
  plainBlanks(`${ordinalDay(date)} ${date.toFormat('LLL')}`)

/** 7th May, 2024 */
export const formatOrdinalDate = (date: DateTime): string =>
  formatOrdinalDay(date) + (date.locale?.startsWith('en') ? ', ' : ' ') + date.toFormat('yyyy')
