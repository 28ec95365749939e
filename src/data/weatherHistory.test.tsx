import { beforeEach, expect, test, vi } from 'vitest'
import { fetchWeatherHistory, weatherConditionByCode } from './weatherHistory'

const question = {
  coordinates: { latitude: -27.5, longitude: 153 },
  startAt: '2024-03-05T07:00:00+10:00',
  endAt: '2024-03-05T15:00:00+10:00',
  location: 'Gate B',
}
const fetched = vi.fn<typeof fetch>()
beforeEach(() => vi.stubGlobal('fetch', fetched.mockReset()))

test('asks for the hours at the site and takes the readings as they come', async () => {
  const data = [
    { ts: 1709586000, temp: 21.4, weather: { code: 900 } },
    { ts: 1709589600, temp: 22, precip: 1.2, snow: null, weather: { code: 804 } },
  ]
  fetched.mockResolvedValue(Response.json({ timezone: 'Australia/Brisbane', data }))
  const readings = await fetchWeatherHistory(question)
  const address = new URL(String(fetched.mock.calls[0]![0]))
  expect(address.pathname).toMatch(/\/v2\.0\/history\/hourly$/)
  expect([...address.searchParams].join(' ')).toBe(
    'lat,-27.5 lon,153 start_date,2024-03-05:07 end_date,2024-03-05:16 tz,local key,',
  )
  expect(readings).toMatchObject([
    { measuredAt: '2024-03-04T21:00:00.000Z', description: 'Rain', rainMm: 0, location: 'Gate B' },
    { description: 'Clouds', rainMm: 1.2, snowMm: 0, temperatureDegreesC: 22 },
  ])
  expect([751, 100].map(weatherConditionByCode)).toEqual(['Sand', 'Clear'])
})

test.each([
  ['no connection', () => Promise.reject(new TypeError('Failed to fetch'))],
  ['a refusal', () => Promise.resolve(Response.json({ error: 'key' }, { status: 403 }))],
  ['no answer', () => new Promise<Response>(() => undefined)],
  ['a page in between', () => Promise.resolve(new Response('<html>'))],
])('%s gives no readings', async (_, answer) => {
  const log = vi.spyOn(console, 'error').mockImplementation(() => undefined)
  fetched.mockImplementation(answer)
  vi.useFakeTimers()
  const readings = fetchWeatherHistory(question)
  await vi.advanceTimersByTimeAsync(15_000)
  vi.useRealTimers()
  expect(await readings).toEqual([])
  log.mockRestore()
})
