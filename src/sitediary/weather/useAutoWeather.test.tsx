import { renderHook } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { fetchWeatherHistory, type Weather } from '#/data/weatherHistory'
import type { SiteDiaryData } from '../useSiteDiary'
import { useAutoWeather } from './useAutoWeather'

vi.mock('./buildWeatherRequest', () => ({ buildWeatherRequest: () => ({ location: 'Pier 3' }) }))
vi.mock('#/data/weatherHistory', () => ({ fetchWeatherHistory: vi.fn() }))

test('a diary that is signed while its weather is on its way gets it', async () => {
  let answer!: (weather: Weather[]) => void
  vi.mocked(fetchWeatherHistory).mockReturnValue(new Promise((resolve) => (answer = resolve)))
  const { result } = renderHook(() => useAutoWeather({ siteDiary: {} } as SiteDiaryData))
  expect(result.current).toMatchObject({ weather: [], loading: true })
  const finding = result.current.findWeather()
  const rain = { measuredAt: '2027-01-04T07:00:00Z', description: 'Rain' } as Weather
  answer([rain])
  expect(await finding).toEqual([rain])
})
