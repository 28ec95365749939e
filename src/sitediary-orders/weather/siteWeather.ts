import { DateTime } from 'luxon'
import { getSiteDiaryWeather } from '#/data/queryapi/reads'
import { fetchWeatherHistory, type WeatherRequest } from '#/data/weatherHistory'
import { inTime } from '#/util/wait'
import type { DiaryOrder, SiteDiaryWeatherReading } from '../models/diaryRecords'
import { toDiaryInstant } from '../models/diaryTime'
import type { OrderStore } from '../models/OrderStore'
import { SiteDiaryEditState } from '../models/SiteDiaryEditState'
import { SiteDiaryStore } from '../models/SiteDiaryStore'

type Place = { latitude: number; longitude: number } | null | undefined

/** Minutes before work from which on the weather matters. */
const LEAD = 240
/** For older days the weather service isn't asked. */
const RECENT_DAYS = 5
const PATIENCE_MS = 15_000

const known = (place: Place) => (place?.latitude && place.longitude ? place : null)

/** Where the work is: the order's own place, else its project's. */
export const placeOf = ({ geolocation, project }: DiaryOrder): Place =>
  known(geolocation) ?? known(project?.address_geolocation)

const isRecent = (date: DateTime) =>
  !SiteDiaryEditState.isEditingSiteDiary &&
  date.startOf('day') > DateTime.now().startOf('day').minus({ days: RECENT_DAYS })

async function fetchWeatherReadings(request: WeatherRequest): Promise<SiteDiaryWeatherReading[]> {
  const readings = await fetchWeatherHistory(request)
  return readings.map(({ __typename: _type, id: _id, temperatureDegreesC, rainMm, snowMm, ...reading }) => ({
    ...reading,
    coordinates: request.coordinates,
    temperature: temperatureDegreesC ?? 0,
    rain: rainMm ?? 0,
    snow: snowMm ?? 0,
  }))
}

const newestFirst = (readings: readonly SiteDiaryWeatherReading[]) =>
  readings.toSorted((a, b) => Date.parse(b.measuredAt) - Date.parse(a.measuredAt))

/** Of the open diary. */
let asking: Promise<void> | undefined

/** Sees to it that the order holds its weather, as far as anybody can tell it: an empty list where nobody can. */
export const findWeather = (orderStore: OrderStore): Promise<void> => (asking = askForWeather(orderStore))

/** What is on its way, if it comes in time: a diary that was signed without its weather never gets it. */
export const awaitWeather = (): Promise<unknown> =>
  inTime(
    asking?.catch(() => undefined),
    PATIENCE_MS,
  )

async function askForWeather(orderStore: OrderStore): Promise<void> {
  const { order, weather, earliestShift, latestShift } = orderStore
  const { date } = SiteDiaryStore.siteDiarySummary
  const coordinates = placeOf(order)
  if (!date || !coordinates) return
  const end = DateTime.min(toDiaryInstant(latestShift, date), DateTime.now())
  if (isRecent(date)) {
    if (!orderStore.isWeatherStale(end)) return
    // Before the first hour that matters, the last ones tell what it will be like.
    const start = DateTime.min(toDiaryInstant(earliestShift - LEAD, date), end.minus({ minutes: LEAD }))
    const request = {
      coordinates,
      startAt: start.toISO()!,
      endAt: end.toISO()!,
      location: order.location ?? null,
    }
    const readings = newestFirst(await fetchWeatherReadings(request))
    // The service may have failed: what is known stays.
    if (readings.length > 0 || !weather) orderStore.setWeather(readings)
  } else if (!weather) {
    const signed = SiteDiaryStore.open?.signedId
    orderStore.setWeather(signed ? newestFirst(await getSiteDiaryWeather(signed)) : [])
  }
}
