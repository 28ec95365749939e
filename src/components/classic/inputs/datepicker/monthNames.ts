import { Info } from 'luxon'

/** The calendar of the older screens speaks English in every language. */
export const monthNames = Info.months('long', { locale: 'en' })
