import { useState } from 'react'
import { runBehindDialog } from '#/components/kit/runBehindDialog'
import type { TimesheetFragment } from '#/data/dashboard/documents'
import type { SaveResult } from '#/data/dashboard/runMutation'
import { AppStore } from '#/state/stores/AppStore'
import { readTimesheet } from '../record/timesheet'
import type { SignatureDetails } from '../sending/inputs'
import { useRequiredFormsCheck } from './useRequiredFormsCheck'

interface SubmissionOptions {
  timesheets: readonly TimesheetFragment[]
  /** What the dialog says meanwhile and afterwards. */
  texts: Parameters<typeof runBehindDialog>[0]
  /** `shown`: the timesheets as they stood on the page when its user began to sign. */
  send: (signatures: SignatureDetails, shown: readonly TimesheetFragment[]) => Promise<SaveResult>
  /** The worker has seen that it went well. */
  onSubmitted: () => void
}

interface Seen {
  /** As they stood on the page when its user said that they are right. */
  timesheets: readonly TimesheetFragment[]
  /** They go out with the signatures that they have. */
  isSigned: boolean
}

/** The way of timesheets to the office: required forms, signature, sending. Its page shows the `SubmissionSheet`. */
export function useSubmission({ timesheets, texts, send, onSubmitted }: SubmissionOptions) {
  /** Forms and the sheet cover the page, where answers of the server may change them meanwhile. */
  const [seen, setSeen] = useState<Seen['timesheets'] | null>(null)
  const deliver = (signatures: SignatureDetails, shown: Seen['timesheets']) =>
    void runBehindDialog(texts, () => send(signatures, shown), onSubmitted)

  const requiredForms = useRequiredFormsCheck<Seen>({
    subject: timesheets.map(({ id }) => id).join(),
    allocations: timesheets.flatMap(({ trackingAllocation }) => trackingAllocation ?? []),
    onComplete({ timesheets: shown, isSigned }) {
      if (!isSigned) return setSeen(shown)
      const { signature, signatureName, clientSignature, clientSignatureName } = timesheets[0]!
      deliver({ signature, signatureName, clientSignature, clientSignatureName }, shown)
    },
  })
  const start = (isSigned: boolean) =>
    requiredForms.start({
      // As they are at this moment: a page learns of what was typed last a moment later.
      timesheets: timesheets.map((timesheet) => readTimesheet(timesheet.id) ?? timesheet),
      isSigned,
    })
  return {
    submit: () => start(false),
    /** Once more with the signatures that the timesheet has. */
    resubmit: () => start(true),
    sheet: {
      isOpen: !!seen,
      onClose: () => setSeen(null),
      onSign: (details: SignatureDetails) =>
        deliver({ ...details, signatureName: AppStore.user?.fullName ?? null }, seen!),
    },
  }
}

export type Submission = ReturnType<typeof useSubmission>
