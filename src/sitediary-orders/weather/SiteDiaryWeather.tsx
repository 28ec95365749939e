import { IonIcon } from '@ionic/react'
import { observer } from 'mobx-react-lite'
import { useEffect, useState } from 'react'
import { SelectInput } from '#/components/classic/inputs/SelectInput'
import { t } from '#/foundation/texts/translator'
import { manualWeatherChoices } from '#/sitediary/weather/manualWeatherChoices'
import { WeatherLoadingAnimation } from '#/sitediary/weather/WeatherLoadingAnimation'
import { WeatherReadings } from '#/sitediary/weather/WeatherReadings'
import { FeatureFlags } from '#/state/flags/featureFlags'
import type { OrderStore } from '../models/OrderStore'
import { SiteDiaryStore } from '../models/SiteDiaryStore'
import { trackSiteDiaryEvent } from '../parts/trackSiteDiaryEvent'
import { findWeather, placeOf } from './siteWeather'

/** The weather of the diary's day: as measured, else as the supervisor remembers it. */
export const SiteDiaryWeather = observer(function SiteDiaryWeather() {
  const orderStore = SiteDiaryStore.selectedOrderStore
  const isMeasured =
    FeatureFlags.appEnableSiteDiaryWeather.isEnabled() && !!orderStore && !!placeOf(orderStore.order)
  return isMeasured ? <SiteDiaryWeatherReadings orderStore={orderStore} /> : <ManualWeatherSelect />
})

const SiteDiaryWeatherReadings = observer(function SiteDiaryWeatherReadings(props: {
  orderStore: OrderStore
}) {
  const { orderStore } = props
  const [hasFailed, setFailed] = useState(false)
  useEffect(() => {
    findWeather(orderStore).catch((error: unknown) => {
      console.error('[gt]: The weather is not known:', error)
      setFailed(true)
    })
  }, [orderStore])
  const { weather } = orderStore
  if (hasFailed || weather?.length === 0) return <ManualWeatherSelect />
  if (!weather) return <WeatherLoadingAnimation />
  return (
    <WeatherReadings
      weather={weather.map(({ temperature, rain, ...reading }) => ({
        ...reading,
        temperatureDegreesC: temperature,
        rainMm: rain,
      }))}
      place={weather[0]!.location || t('siteDiary.weather.header.noLocation')}
    />
  )
})

/** In the order in which they are offered. */
enum SiteDiaryWeatherCondition {
  Cloudy = 'Cloudy',
  Clear = 'Clear',
  Cold = 'Cold',
  Foggy = 'Foggy',
  Hot = 'Hot',
  Rainy = 'Rainy',
  Smokey = 'Smokey',
  Snowy = 'Snowy',
  Stormy = 'Stormy',
  Windy = 'Windy',
}
const choices = Object.values(SiteDiaryWeatherCondition).map((condition) => ({
  value: condition,
  primary: {
    element: (
      <span className="weather-choice">
        <IonIcon
          icon={manualWeatherChoices.find(({ label }) => label === condition)!.icon}
          aria-hidden="true"
        />
        {condition}
      </span>
    ),
  },
}))

const ManualWeatherSelect = observer(function ManualWeatherSelect() {
  const { weather } = SiteDiaryStore.siteDiarySummary
  return (
    <SelectInput
      variant="ghost"
      items={choices}
      selectedItem={choices.find(({ value }) => value === weather)}
      placeholder={t('siteDiary.weather.select')}
      placeholderStyleProps={{ color: 'primary' }}
      onSelect={({ value }) => {
        SiteDiaryStore.setSummary({ weather: String(value) })
        trackSiteDiaryEvent('Scheduled Orders', 'Weather Selected', { weather: value })
      }}
      onClear={() => SiteDiaryStore.setSummary({ weather: null })}
    />
  )
})
