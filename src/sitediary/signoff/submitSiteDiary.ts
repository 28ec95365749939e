import {
  submitSiteDiary as submitMutation,
  type SiteDiaryWeatherInput,
  type SubmitSiteDiaryMutation,
} from '#/data/dashboard/documents'
import { type MutationResult, runMutation, type SaveResult } from '#/data/dashboard/runMutation'
import { sendOnce, type Write } from '#/data/sendOnce'
import type { Weather } from '#/data/weatherHistory'
import { inThisSession } from '#/state/session'
import { AppStore } from '#/state/stores/AppStore'
import type { SignatureDetails } from '#/timesheets/sending/inputs'
import { localNowWithZone } from '#/util/dates'
import { readSiteDiary, refreshSiteDiary } from '../refreshSiteDiary'
import { whyNotSaved } from '../saveSiteDiary'
import type { SiteDiaryIdentifier } from '../siteDiaryIdentifier'

export interface SignOff {
  signatures: SignatureDetails
  weather: readonly Weather[]
  /** Who gets the diary. */
  emails: string[]
}

interface SignedDiary extends SignOff {
  siteDiaryIdentifier: SiteDiaryIdentifier
}

export const signaturesWrite: Write<
  SignedDiary,
  MutationResult<SubmitSiteDiaryMutation>,
  SiteDiaryIdentifier
> = {
  name: 'siteDiarySignatures',
  essence: ({ siteDiaryIdentifier }) => siteDiaryIdentifier,
  send({ siteDiaryIdentifier, signatures, weather, emails }, sending) {
    const { signature, clientSignature, clientSignatureName } = signatures
    const variables = {
      siteDiaryIdentifier,
      completedAt: localNowWithZone()[0],
      supervisorSignature: signature,
      ...(clientSignature && { clientName: clientSignatureName, clientSignature }),
      ...(weather.length > 0 && { weather: weather.map(toInput) }),
      emails,
    }
    return runMutation(submitMutation, { variables, sending })
  },
  /** Only a diary without a signature can be signed: this one is new. */
  async find(siteDiaryIdentifier) {
    const { supervisorSiteDiary: diary } = await readSiteDiary(siteDiaryIdentifier)
    const isMine = Number(diary?.submittedBy?.workerId) === Number(AppStore.user?.user_id)
    return diary?.supervisorSignature && isMine ? { success: true } : undefined
  },
}

/** `draft`: the diary as it was when the supervisor began to sign it. */
export async function submitSiteDiary(
  siteDiaryIdentifier: SiteDiaryIdentifier,
  signOff: SignOff,
  draft: string,
): Promise<SaveResult> {
  const here = inThisSession()
  const sending = { draft, isStored: true, isQuiet: true, findsOut: true }
  const { success, error, data } = await here(
    sendOnce(signaturesWrite, { siteDiaryIdentifier, ...signOff }, sending),
  )
  if (data) void refreshSiteDiary(siteDiaryIdentifier)
  return { success, error: success ? undefined : whyNotSaved(error) }
}

const toInput = ({
  __typename: _type,
  id: _id,
  coordinates,
  ...reading
}: Weather): SiteDiaryWeatherInput => ({
  ...reading,
  coordinates: coordinates && { latitude: coordinates.latitude, longitude: coordinates.longitude },
})
