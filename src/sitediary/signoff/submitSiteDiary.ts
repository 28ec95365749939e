/*
 * Signs a diary and has it mailed, written so that a repeated try doesn't sign it twice.
 * submitSiteDiary hands the signatures to sendOnce together with signaturesWrite, which knows how
 * to send them and how to find out whether they arrived. Before sending, the newest diary is read:
 * a signature of this supervisor counts as success, signatures of others are an objection.
 */
import { type Changed, decideAsShown } from '#/data/writing/asShown'
import {
  submitSiteDiary as submitMutation,
  type SiteDiaryWeatherInput,
  type SubmitSiteDiaryMutation,
} from '#/data/dashboard/documents'
import { type MutationResult, runMutation, type SaveResult } from '#/data/dashboard/runMutation'
import { sendOnce, type Write } from '#/data/writing/sendOnce'
import type { Weather } from '#/data/weatherHistory'
import { inThisSession } from '#/state/session'
import { isMe } from '#/state/isMe'
import type { SignatureDetails } from '#/timesheets/sending/inputs'
import { localNowWithZone } from '#/util/dates'
import { contentOf, signedMeanwhile, signersOf } from '../diaryContent'
import { type DiaryAnswer, readSiteDiary } from '../readSiteDiary'
import { showNewest, whyNotSaved } from '../saveSiteDiary'
import type { SiteDiaryIdentifier } from '../siteDiaryIdentifier'

export interface SignOff {
  signatures: SignatureDetails
  weather: readonly Weather[]
  /** Who gets the diary. */
  emails: string[]
}

interface SignedDiary extends SignOff {
  siteDiaryIdentifier: SiteDiaryIdentifier
  /** What stood in the diary when the supervisor began to sign it. */
  shown: ReturnType<typeof contentOf>
}

type Signed = MutationResult<SubmitSiteDiaryMutation> & Partial<Pick<Changed, 'isChanged'>>

/** Only a diary without a signature can be signed: one of this supervisor is the one that they have just given. */
const isSignedByMe = ({ supervisorSiteDiary: diary }: DiaryAnswer): boolean =>
  !!diary?.supervisorSignature && isMe(diary.submittedBy)

export const signaturesWrite: Write<SignedDiary, Signed, SiteDiaryIdentifier> = {
  name: 'siteDiarySignatures',
  // The identifier is enough for find, which looks only at the diary itself and not at the
  // signatures or addresses.
  essence: ({ siteDiaryIdentifier }) => siteDiaryIdentifier,
  send: ({ siteDiaryIdentifier, shown, signatures, weather, emails }, sending) =>
    decideAsShown<DiaryAnswer, Signed>({
      name: 'siteDiarySignatures',
      shown,
      read: () => readSiteDiary(siteDiaryIdentifier),
      show: contentOf,
      objection(newest) {
        const signers = isSignedByMe(newest) ? [] : signersOf(newest)
        return signers.length > 0 ? signedMeanwhile(signers) : undefined
      },
      send(newest) {
        // This counts as an earlier try that arrived although its answer didn't; the mutation is
        // left out, so no second mail goes out.
        if (isSignedByMe(newest)) return Promise.resolve({ success: true })
        const { signature, clientSignature, clientSignatureName } = signatures
        // The client's name goes along only with a client's signature, and the weather only if
        // there are readings.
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
    }),
  // Undefined leaves it open: the diary doesn't carry this supervisor's signature.
  find: async (siteDiaryIdentifier) =>
    isSignedByMe(await readSiteDiary(siteDiaryIdentifier)) ? { success: true } : undefined,
}

/** `draft`: the diary as it was when the supervisor began to sign it. */
export async function submitSiteDiary(
  siteDiaryIdentifier: SiteDiaryIdentifier,
  signOff: SignOff & Pick<SignedDiary, 'shown'>,
  draft: string,
): Promise<SaveResult & Pick<Signed, 'isChanged'>> {
  const here = inThisSession()
  const sending = { draft, isStored: true, isQuiet: true }
  const { success, error, data, isChanged } = await here(
    sendOnce(signaturesWrite, { siteDiaryIdentifier, ...signOff }, sending),
  )
  // Data comes from the mutation's own answer; a signature merely found in the diary brings none.
  // The result doesn't wait for this reading.
  if (data) void showNewest(siteDiaryIdentifier)
  return { success, isChanged, error: success ? undefined : whyNotSaved(error) }
}

/**
 * GraphQL inputs refuse fields they don't declare, so __typename and id are taken out, and
 * coordinates are rebuilt with their two numbers. Missing coordinates stay as they are.
 */
const toInput = ({
  __typename: _type,
  id: _id,
  coordinates,
  ...reading
}: Weather): SiteDiaryWeatherInput => ({
  ...reading,
  coordinates: coordinates && { latitude: coordinates.latitude, longitude: coordinates.longitude },
})
