import { useReactiveVar } from '@apollo/client/react'
import { DateTime } from 'luxon'
import { useEffect, useState } from 'react'
import { fetchWeatherHistory, type Weather, type WeatherRequest } from '#/data/weatherHistory'
import { useOffline } from '#/foundation/hooks'
import { whileSessionLasts } from '#/state/session'
import { sessionVar } from '#/util/sessionVar'
import type { SiteDiaryData } from '../useSiteDiary'
import { buildWeatherRequest } from './buildWeatherRequest'
import { inTime } from '#/util/wait'

/** By request, as text: a page that is opened again has them at once. */
const answers = sessionVar<Readonly<Record<string, Weather[]>>>({})
const none: Weather[] = []
/** Those that are on their way. */
const asked = new Map<string, Promise<unknown>>()
/** So long a signed diary waits for its weather, which it could never get later. */
const PATIENCE_MS = 15_000

export const sortReadingsNewestFirst = (readings: readonly Weather[]): Weather[] =>
  readings.toSorted((a, b) => Date.parse(b.measuredAt) - Date.parse(a.measuredAt))

/**
 * Asks once for each place and hour; without an answer there are no readings. Without a connection those of the last hour
 * that was asked for stay.
 */
function useReadings(request: WeatherRequest | null) {
  const { offline } = useOffline()
  const newest = request && JSON.stringify(request)
  const [name, setName] = useState(newest)
  if (name !== newest && !(offline && name && newest)) setName(newest)
  const readings = useReactiveVar(answers)
  const [silent, setSilent] = useState<string | null>(null)
  useEffect(() => {
    if (!name || offline || answers()[name]) return
    const asking = whileSessionLasts(async (here) => {
      const answer = await here(fetchWeatherHistory(JSON.parse(name) as WeatherRequest))
      if (answer.length > 0) answers({ ...answers(), [name]: sortReadingsNewestFirst(answer) })
      else setSilent(name)
    })
    asked.set(name, asking)
  }, [name, offline])
  const weather = (name && readings[name]) || none
  const findWeather = async () => {
    if (!name) return none
    await inTime(asked.get(name), PATIENCE_MS)
    return answers()[name] ?? none
  }
  return { weather, findWeather, loading: !!name && !offline && weather === none && silent !== name }
}

interface AutoWeather {
  weather: Weather[]
  loading: boolean
  /** With what is on its way, if it comes in time. */
  findWeather: () => Promise<Weather[]>
}

/** The weather of a diary's day: as it was signed, or from the weather service as long as nobody has chosen it by hand. */
export function useAutoWeather(data: SiteDiaryData): AutoWeather {
  const { siteDiary } = data
  const { status, manualWeather, weather: stored } = siteDiary ?? {}
  const isKnown = !!stored?.length || status === 'SUBMITTED' || status === 'APPROVED' || !!manualWeather
  const fetched = useReadings(isKnown ? null : buildWeatherRequest(data, DateTime.now()))
  if (!stored?.length) return fetched
  const weather = sortReadingsNewestFirst(stored)
  return { weather, loading: false, findWeather: async () => weather }
}
