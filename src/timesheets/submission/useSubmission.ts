import { useState } from 'react'
import { runBehindDialog } from '#/components/kit/runBehindDialog'
import type { TimesheetFragment } from '#/data/dashboard/documents'
import type { SaveResult } from '#/data/dashboard/runMutation'
import { AppStore } from '#/state/stores/AppStore'
import type { SignatureDetails } from '../sending/inputs'
import { useRequiredForms } from './useRequiredForms'

interface SubmissionOptions {
  timesheets: readonly TimesheetFragment[]
  /** What the dialog says meanwhile and afterwards. */
  texts: Parameters<typeof runBehindDialog>[0]
  send: (signatures: SignatureDetails) => Promise<SaveResult>
  /** The worker has seen that it went well. */
  onSubmitted: () => void
}

/** The way of timesheets to the office: required forms, signature, sending. Its page shows the `SubmissionSheet`. */
export function useSubmission({ timesheets, texts, send, onSubmitted }: SubmissionOptions) {
  const [isSigning, setSigning] = useState(false)
  const deliver = (signatures: SignatureDetails) =>
    void runBehindDialog(texts, () => send(signatures), onSubmitted)

  const requiredForms = useRequiredForms({
    subject: timesheets.map(({ id }) => id).join(),
    allocations: timesheets.flatMap(({ trackingAllocation }) => trackingAllocation ?? []),
    onComplete(isSigned) {
      if (!isSigned) return setSigning(true)
      const { signature, signatureName, clientSignature, clientSignatureName } = timesheets[0]!
      deliver({ signature, signatureName, clientSignature, clientSignatureName })
    },
  })
  return {
    submit: () => requiredForms.start(),
    /** Once more with the signatures that the timesheet has. */
    resubmit: () => requiredForms.start(true),
    sheet: {
      isOpen: isSigning,
      onClose: () => setSigning(false),
      onSign: (details: SignatureDetails) =>
        deliver({ ...details, signatureName: AppStore.user?.fullName ?? null }),
    },
  }
}

export type Submission = ReturnType<typeof useSubmission>
