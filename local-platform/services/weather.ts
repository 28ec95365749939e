/*
 * Makes up hourly weather from the clock, the day of the year and the latitude, so nothing is
 * stored and repeated requests agree. The coordinates are checked first, because the longitude
 * picks the time zone in which the dates are then read. Invalid input is thrown as a 400
 * `Refusal`.
 */
import { DateTime } from 'luxon'
import { Refusal, type Service } from '../http'

const HOUR_S = 3600
/** Clear, clouds, rain, clouds, clear: a day's weather in order, changing every few hours. */
const CODES = [800, 801, 803, 500, 501, 804, 802, 800]

/** GET "/v2.0/history/hourly": readings of past hours, the same each time for an hour and a place. */
export const weatherService: Service = ({ method, path, url }) => {
  if (method !== 'GET' || path !== '/v2.0/history/hourly') return undefined
  const lat = coordinate('lat', 90)
  const lon = coordinate('lon', 180)
  const timezone = lon > 0 ? 'Australia/Brisbane' : 'America/Los_Angeles'
  const start = hour('start_date')
  const end = hour('end_date')
  if (end <= start) throw new Refusal(400, 'end_date must be later than start_date')

  const data = []
  // The end is excluded, and hours still to come are left out, so a range in the future gives an
  // empty list.
  for (let ts = start; ts < Math.min(end, Date.now() / 1000); ts += HOUR_S) {
    const { hour: clock, ordinal } = DateTime.fromSeconds(ts, { zone: timezone })
    // At 07:00 on 5 March 2024 and latitude -27.4 this is (2 + 65 + 27) % 8 = 6, so code 802.
    const code = CODES[(Math.floor(clock / 3) + ordinal + Math.round(Math.abs(lat))) % CODES.length]
    const rains = code >= 500 && code < 600
    // The temperature swings from 10 at 03:00 to 24 at 15:00.
    data.push({
      ts,
      temp: Math.round((17 + 7 * Math.sin(((clock - 9) / 12) * Math.PI)) * 10) / 10,
      ...(rains && { precip: 0.4 * (code - 499) }),
      weather: { code },
    })
  }
  return { body: { timezone, lat, lon, data } }

  function coordinate(name: string, limit: number): number {
    // Without `|| NaN`, an absent or empty value would count as 0, a valid coordinate. The negated
    // comparison below then catches NaN too.
    const value = Number(url.searchParams.get(name) || NaN)
    if (!(Math.abs(value) <= limit)) throw new Refusal(400, `${name} is not valid`)
    return value
  }
  function hour(name: string): number {
    const value = DateTime.fromFormat(url.searchParams.get(name) ?? '', 'yyyy-MM-dd:HH', { zone: timezone })
    if (!value.isValid) throw new Refusal(400, `${name} is not valid`)
    return value.toSeconds()
  }
}
