import { DateTime } from 'luxon'
import type { WeatherRequest } from '#/data/weatherHistory'
import { timesheetZone, withOffsets } from '#/timesheets/record/zones'
import { earliestStart, latestEnd, type PartialTimeRange } from '#/util/dates'
import type { SiteDiaryData } from '../useSiteDiary'

const weatherHistoryMaxDays = 1824
/** How long before work the weather matters. */
const LEAD = { hours: 4 }

const toHour = (time: DateTime) => time.startOf('hour').toISO({ suppressMilliseconds: true })!

/**
 * The hours of a day for which its diary wants the weather, up to now, as the clock at the site shows them; null when
 * there is nothing to ask. `work` has times with their offsets.
 */
export function weatherWindow(
  date: string,
  work: readonly PartialTimeRange[],
  now: DateTime,
): Pick<WeatherRequest, 'startAt' | 'endAt'> | null {
  const [start, end] = [earliestStart(work), latestEnd(work)].map(
    (time) => time && DateTime.fromISO(time, { setZone: true }),
  )
  const here = now.setZone((start || end || now).zone)
  const day = DateTime.fromISO(date, { zone: here.zone })
  const isTooOld = day <= here.startOf('day').minus({ days: weatherHistoryMaxDays })
  if (day > here || isTooOld) return null
  // The last hours of today say nothing about a past day on which nobody worked.
  if (!start && !end && !day.hasSame(here, 'day')) return null
  const before = (start || here).minus(LEAD)
  return {
    startAt: toHour(here < before ? here.minus(LEAD) : before),
    endAt: toHour(DateTime.min(here, end || here)),
  }
}

/** What the weather service is asked for a diary. */
export function buildWeatherRequest(
  { siteDiary, linkedTimesheets, trackingAllocations }: SiteDiaryData,
  now: DateTime,
): WeatherRequest | null {
  const { locationOne, project } = siteDiary?.order ?? {}
  const place = locationOne?.coordinates
    ? { coordinates: locationOne.coordinates, location: locationOne.location }
    : project?.coordinates && { coordinates: project.coordinates, location: project.address }
  if (!siteDiary || !place) return null
  const work = [
    ...linkedTimesheets.map(({ id, startAt, endAt }) => {
      const atSite = (time: string | null) =>
        time && DateTime.fromISO(time, { zone: timesheetZone(id) }).toISO()
      return { startAt: atSite(startAt), endAt: atSite(endAt) }
    }),
    ...trackingAllocations.flatMap(({ shift }) => (shift ? [withOffsets(shift)] : [])),
  ]
  const { latitude, longitude } = place.coordinates
  const hours = weatherWindow(siteDiary.date, work, now)
  return hours && { coordinates: { latitude, longitude }, location: place.location ?? null, ...hours }
}
