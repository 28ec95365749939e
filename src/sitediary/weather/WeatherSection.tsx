import { useState } from 'react'
import { SectionHeader } from '#/components/kit/SectionHeader'
import type { ManualWeather } from '#/data/dashboard/documents'
import type { Weather } from '#/data/weatherHistory'
import { t } from '#/foundation/texts/translator'
import { told } from '#/state/edits'
import type { SiteDiaryIdentifier } from '../siteDiaryIdentifier'
import { useSaveSiteDiary } from '../useSaveSiteDiary'
import { findChoice } from './manualWeatherChoices'
import { ManualWeatherPicker } from './ManualWeatherPicker'
import { WeatherLoadingAnimation } from './WeatherLoadingAnimation'
import { WeatherReadings } from './WeatherReadings'

interface WeatherSectionProps {
  siteDiaryIdentifier: SiteDiaryIdentifier
  loading: boolean
  weather: readonly Weather[]
  manualWeather: ManualWeather | null
}

/** The day's weather as the weather service tells it, else as the supervisor chooses it. */
export function WeatherSection(props: WeatherSectionProps) {
  const { siteDiaryIdentifier, loading, weather, manualWeather } = props
  const { saveSiteDiary, beginAnew, isLoading: isSaving } = useSaveSiteDiary(siteDiaryIdentifier)
  /** Shown while it is being saved, and gone when it was refused. */
  const [chosen, setChosen] = useState<ManualWeather | null>(null)
  const choose = async (choice: ManualWeather) => {
    setChosen(choice)
    beginAnew()
    await saveSiteDiary(
      {
        before: { manualWeather },
        own: { manualWeather: choice },
        find: (newest) => ({ manualWeather: newest.manualWeather }),
        describe: (_, newest) => told(t('siteDiary.weather'), findChoice(newest.manualWeather)?.label),
        toChange: (changes) => ({ input: changes, show: () => changes }),
      },
      {
        successText: t('siteDiary.weather.save.success'),
        errorText: t('siteDiary.weather.save.error'),
      },
    )
    setChosen(null)
  }
  if (loading) return <WeatherLoadingAnimation />
  return (
    <>
      <SectionHeader text={t('siteDiary.weather')} />
      {weather.length > 0 ? (
        <WeatherReadings
          weather={weather}
          place={weather[0]!.location && t('siteDiary.quantities.description', weather[0]!.location)}
        />
      ) : (
        <ManualWeatherPicker
          selectedWeather={chosen ?? manualWeather}
          isSaving={isSaving}
          onWeatherSelect={(next) => void choose(next)}
        />
      )}
    </>
  )
}
