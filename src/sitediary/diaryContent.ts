import { t } from '#/foundation/texts/translator'
import { toContent } from '#/timesheets/record/fields'
import type { DiaryAnswer } from './readSiteDiary'

/** What people see of a diary before they sign it or take it away: its sections, and the hours in it. */
export function contentOf({ supervisorSiteDiary: diary, supervisorTimesheets }: DiaryAnswer) {
  const { notes, materialTransactions, additionalAnswers, manualWeather } = diary ?? {}
  const linked = (supervisorTimesheets?.timesheets ?? []).filter(({ siteDiaryId }) => siteDiaryId)
  return {
    notes,
    materialTransactions,
    additionalAnswers,
    manualWeather,
    quantity: diary?.outputActual,
    progress: diary?.orderActivityActuals,
    timesheets: linked.map((timesheet) => ({
      ...toContent(timesheet),
      worker: timesheet.worker?.fullName,
      status: timesheet.statusV2,
    })),
  }
}

/** By whom it is signed, the client last. */
export const signersOf = ({ supervisorSiteDiary: diary }: DiaryAnswer): string[] =>
  diary?.supervisorSignature
    ? [diary.supervisorSignatureName, diary.clientSignatureName].filter((name) => name !== null)
    : []

/** What speaks against a change by whoever knows of these signatures alone: it would take back the others. */
export function unseenSignature(answer: DiaryAnswer, known: readonly string[]): string | undefined {
  const unseen = signersOf(answer).filter((signer) => !known.includes(signer))
  return unseen.length > 0 ? signedMeanwhile(unseen) : undefined
}

export const signedMeanwhile = (signers: readonly string[]): string =>
  t('siteDiary.signedMeanwhile.by', signers.join(', '))
