import { IonIcon } from '@ionic/react'
import { DateTime } from 'luxon'
import type { Weather } from '#/data/weatherHistory'
import { locationPinIcon, rainDropIcon, weatherConditionIcon } from '#/foundation/icons'
import { t } from '#/foundation/texts/translator'
import { rainfall, temperature } from './units'
import './WeatherReadings.css'

type Reading = Pick<Weather, 'measuredAt' | 'timezone' | 'description' | 'temperatureDegreesC' | 'rainMm'>

interface WeatherReadingsProps {
  /** The newest first. */
  weather: readonly Reading[]
  /** In words. */
  place?: string | null
}

/** The weather hour by hour, like a clock from left to right; it opens at the newest. */
export const WeatherReadings = ({ weather, place }: WeatherReadingsProps) => (
  <>
    <div className="weather-strip" tabIndex={0} role="group" aria-label={t('siteDiary.weather')}>
      {weather.map((reading) => (
        <WeatherReadingCard key={reading.measuredAt} {...reading} />
      ))}
    </div>
    {place && (
      <div className="caption weather-place">
        <IonIcon icon={locationPinIcon} aria-hidden="true" />
        {place}
      </div>
    )}
  </>
)

/** The hour at the site, where its zone is known. */
function hourOf({ measuredAt, timezone }: Reading): string {
  const time = DateTime.fromISO(measuredAt)
  const atSite = time.setZone(timezone ?? 'local')
  return (atSite.isValid ? atSite : time).toFormat('h a')
}

const WeatherReadingCard = (reading: Reading) => (
  <div className="weather-card">
    <div className="caption">{hourOf(reading)}</div>
    <IonIcon icon={weatherConditionIcon(reading.description)} aria-label={reading.description ?? undefined} />
    <div className="body-3">{temperature(reading.temperatureDegreesC)}</div>
    <hr />
    <IonIcon icon={rainDropIcon} aria-hidden="true" />
    <div className="caption">{rainfall(reading.rainMm)}</div>
  </div>
)
