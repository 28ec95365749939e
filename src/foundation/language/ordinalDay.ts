import type { DateTime } from 'luxon'
import { plainBlanks } from '#/util/plainBlanks'
import { isLanguage, type Language } from './Language'

const endings: Record<string, string> = { one: 'st', two: 'nd', few: 'rd', other: 'th' }
const english = new Intl.PluralRules('en', { type: 'ordinal' })

/** The day of the month as people say it. */
const ordinals: Record<Language, (day: number) => string> = {
  en: (day) => day + endings[english.select(day)]!,
  es: (day) => (day === 1 ? '1º' : String(day)),
  fr: (day) => (day === 1 ? '1er' : String(day)),
}

function ordinalDay({ day, locale }: DateTime): string {
  const language = locale?.slice(0, 2)
  return ordinals[isLanguage(language) ? language : 'en'](day)
}

/** 7th May */
export const formatOrdinalDay = (date: DateTime): string =>
  plainBlanks(`${ordinalDay(date)} ${date.toFormat('LLL')}`)

/** 7th May, 2024 */
export const formatOrdinalDate = (date: DateTime): string =>
  formatOrdinalDay(date) + (date.locale?.startsWith('en') ? ', ' : ' ') + date.toFormat('yyyy')
