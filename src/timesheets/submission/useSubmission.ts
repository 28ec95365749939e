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

/** As they are at this moment: a page learns of what was typed last a moment later. */
const newestOf = (timesheets: readonly TimesheetFragment[]) =>
  timesheets.map((timesheet) => readTimesheet(timesheet.id) ?? timesheet)

/** The way of timesheets to the office: required forms, signature, sending. Its page shows the `SubmissionSheet`. */
export function useSubmission({ timesheets, texts, send, onSubmitted }: SubmissionOptions) {
  /** The sheet covers the page, where answers of the server may change them meanwhile. */
  const [signed, setSigned] = useState<readonly TimesheetFragment[] | null>(null)
  const deliver = (signatures: SignatureDetails) =>
    void runBehindDialog(texts, () => send(signatures, signed ?? newestOf(timesheets)), onSubmitted)

  const requiredForms = useRequiredFormsCheck({
    subject: timesheets.map(({ id }) => id).join(),
    allocations: timesheets.flatMap(({ trackingAllocation }) => trackingAllocation ?? []),
    onComplete(isSigned) {
      if (!isSigned) return setSigned(newestOf(timesheets))
      const { signature, signatureName, clientSignature, clientSignatureName } = timesheets[0]!
      deliver({ signature, signatureName, clientSignature, clientSignatureName })
    },
  })
  return {
    submit: () => requiredForms.start(),
    /** Once more with the signatures that the timesheet has. */
    resubmit: () => requiredForms.start(true),
    sheet: {
      isOpen: !!signed,
      onClose: () => setSigned(null),
      onSign: (details: SignatureDetails) =>
        deliver({ ...details, signatureName: AppStore.user?.fullName ?? null }),
    },
  }
}

export type Submission = ReturnType<typeof useSubmission>
