import { submitSiteDiary as submitMutation, type SiteDiaryWeatherInput } from '#/data/dashboard/documents'
import type { SaveResult } from '#/data/dashboard/runMutation'
import type { Weather } from '#/data/weatherHistory'
import { inThisSession } from '#/state/session'
import type { SignatureDetails } from '#/timesheets/sending/inputs'
import { localNowWithZone } from '#/util/dates'
import { runDiaryMutation } from '../runDiaryMutation'
import { refreshSiteDiary } from '../saveSiteDiary'
import type { SiteDiaryIdentifier } from '../siteDiaryIdentifier'

export interface SignOff {
  signatures: SignatureDetails
  weather: readonly Weather[]
  /** Who gets the diary. */
  emails: string[]
}

export async function submitSiteDiary(
  siteDiaryIdentifier: SiteDiaryIdentifier,
  { signatures, weather, emails }: SignOff,
): Promise<SaveResult> {
  const here = inThisSession()
  const { signature, clientSignature, clientSignatureName } = signatures
  const variables = {
    siteDiaryIdentifier,
    completedAt: localNowWithZone()[0],
    supervisorSignature: signature,
    ...(clientSignature && { clientName: clientSignatureName, clientSignature }),
    ...(weather.length > 0 && { weather: weather.map(toInput) }),
    emails,
  }
  const result = await here(runDiaryMutation(submitMutation, variables))
  if (result.success) void refreshSiteDiary(siteDiaryIdentifier)
  return result
}

const toInput = (reading: Weather): SiteDiaryWeatherInput => ({
  measuredAt: reading.measuredAt,
  timezone: reading.timezone,
  coordinates: reading.coordinates && {
    latitude: reading.coordinates.latitude,
    longitude: reading.coordinates.longitude,
  },
  location: reading.location,
  description: reading.description,
  temperatureDegreesC: reading.temperatureDegreesC,
  rainMm: reading.rainMm,
  snowMm: reading.snowMm,
})
