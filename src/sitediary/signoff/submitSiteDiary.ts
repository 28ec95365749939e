import {
  submitSiteDiary as submitMutation,
  type SiteDiaryWeatherInput,
  type SubmitSiteDiaryMutation,
} from '#/data/dashboard/documents'
import type { MutationResult, SaveResult } from '#/data/dashboard/runMutation'
import type { Weather } from '#/data/weatherHistory'
import { underOneName } from '#/data/queryapi/writes/underOneName'
import { inThisSession } from '#/state/session'
import { AppStore } from '#/state/stores/AppStore'
import type { SignatureDetails } from '#/timesheets/sending/inputs'
import { localNowWithZone } from '#/util/dates'
import { runDiaryMutation, whyNotSent } from '../runDiaryMutation'
import { type DiaryAnswer, refreshSiteDiary } from '../refreshSiteDiary'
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
  const signed = {
    siteDiaryIdentifier,
    supervisorSignature: signature,
    ...(clientSignature && { clientName: clientSignatureName, clientSignature }),
    ...(weather.length > 0 && { weather: weather.map(toInput) }),
    emails,
  }
  const { success, error, data } = await here(
    underOneName<MutationResult<SubmitSiteDiaryMutation>>(
      signed,
      async ({ idempotencyKey: name, isRepeated }) => {
        if (isRepeated) {
          const now = await here(refreshSiteDiary(siteDiaryIdentifier))
          if (!now) return { success: false, error: whyNotSent() }
          if (isSignedByMe(now)) return { success: true }
        }
        const variables = { ...signed, completedAt: localNowWithZone()[0] }
        const delivery = { siteDiaryIdentifier, name, hasArrived: isSignedByMe }
        return here(runDiaryMutation(submitMutation, variables, delivery))
      },
    ),
  )
  if (data) void refreshSiteDiary(siteDiaryIdentifier)
  return { success, error }
}

/** Only a diary without a signature can be signed: this one is new. */
const isSignedByMe = ({ supervisorSiteDiary: diary }: DiaryAnswer): boolean =>
  !!diary?.supervisorSignature && Number(diary.submittedBy?.workerId) === Number(AppStore.user?.user_id)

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
