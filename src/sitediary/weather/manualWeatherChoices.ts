import { cloud, flame, partlySunny, rainy, snow, sunny, thunderstorm } from 'ionicons/icons'
import type { ManualWeather } from '#/data/dashboard/documents'
import { windIcon } from '#/foundation/icons'

/** What a supervisor can choose by hand, in this order. */
export const manualWeatherChoices: readonly { value: ManualWeather; label: string; icon: string }[] = [
  { value: 'CLEAR', label: 'Clear', icon: sunny },
  { value: 'PARTLYCLOUDY', label: 'Partly Cloudy', icon: partlySunny },
  { value: 'CLOUDY', label: 'Cloudy', icon: cloud },
  { value: 'RAINY', label: 'Rainy', icon: rainy },
  { value: 'STORMY', label: 'Stormy', icon: thunderstorm },
  { value: 'SNOWY', label: 'Snowy', icon: snow },
  { value: 'COLD', label: 'Cold', icon: snow },
  { value: 'HOT', label: 'Hot', icon: flame },
  { value: 'WINDY', label: 'Windy', icon: windIcon },
  { value: 'FOGGY', label: 'Foggy', icon: windIcon },
  { value: 'SMOKEY', label: 'Smokey', icon: windIcon },
]

export const findChoice = (weather: ManualWeather | null | undefined) =>
  manualWeatherChoices.find(({ value }) => value === weather)
