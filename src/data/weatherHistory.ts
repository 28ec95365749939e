import { DateTime } from 'luxon'
import { askServer } from '#/device/askServer'
import type { SiteDiarySectionsFragment } from '#/data/dashboard/documents'
import { settings } from '#/util/settings'
import { inTime } from '#/util/wait'

/** The weather of one hour. */
export type Weather = NonNullable<SiteDiarySectionsFragment['weather']>[number]

const weatherHistoryBaseUrl = () => settings.VITE_WEATHER_URL || `${location.origin}/weather`
const weatherHistoryApiKey = () => settings.VITE_WEATHER_KEY ?? ''

const codes: Record<string, readonly number[]> = {
  Thunderstorm: [200, 201, 202, 230, 231, 232, 233],
  Drizzle: [300, 301, 302],
  Rain: [500, 501, 502, 511, 520, 521, 522, 900],
  Snow: [600, 601, 602, 610, 611, 612, 621, 622, 623],
  Mist: [700],
  Smoke: [711],
  Haze: [721],
  Dust: [731],
  Fog: [741],
  Sand: [751],
  Clouds: [801, 802, 803, 804],
}
export const weatherConditionByCode = (code: number): string =>
  Object.keys(codes).find((condition) => codes[condition]!.includes(code)) ?? 'Clear'

interface Reading {
  /** Epoch seconds. */
  ts: number
  temp: number
  precip?: number | null
  snow?: number | null
  weather: { code: number }
}

export interface WeatherRequest {
  coordinates: { latitude: number; longitude: number }
  /** With the offset of the place, whose clock the service goes by. */
  startAt: string
  endAt: string
  /** The name of the place. */
  location: string | null
}

/** Then people choose the weather by hand. */
const PATIENCE_MS = 10_000

const atPlace = (time: string) => DateTime.fromISO(time, { setZone: true })
const hour = (time: DateTime) => time.toFormat('yyyy-MM-dd:HH')

/** The weather of some past hours; nothing when the service does not tell it. */
export async function fetchWeatherHistory(request: WeatherRequest): Promise<Weather[]> {
  const { coordinates, startAt, endAt, location } = request
  const query = new URLSearchParams({
    lat: String(coordinates.latitude),
    lon: String(coordinates.longitude),
    start_date: hour(atPlace(startAt)),
    end_date: hour(atPlace(endAt).plus({ hours: 1 })),
    tz: 'local',
    key: weatherHistoryApiKey(),
  })
  const ask = async () => {
    const answer = await askServer(`${weatherHistoryBaseUrl()}/v2.0/history/hourly?${query}`)
    return (await answer.json()) as { timezone: string; data: Reading[] }
  }
  try {
    const answer = await inTime(ask(), PATIENCE_MS)
    if (!answer) throw new Error('The service takes too long')
    const { timezone, data } = answer
    return data.map(({ ts, temp, precip, snow, weather }) => ({
      __typename: 'Weather',
      id: String(ts),
      measuredAt: new Date(ts * 1000).toISOString(),
      timezone,
      coordinates: { __typename: 'Coordinates', ...coordinates },
      location,
      description: weatherConditionByCode(weather.code),
      temperatureDegreesC: temp,
      rainMm: precip ?? 0,
      snowMm: snow ?? 0,
    }))
  } catch (error) {
    console.error('[gt]: No weather history:', error)
    return []
  }
}
