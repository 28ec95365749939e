/*
 * Fills the queue with the forms of one shift and asks the worker whether to begin. On
 * confirmation the first entry is taken and opened; the later ones are left in the queue for when
 * a form has been submitted.
 */
import { cancelAllocationReminder } from '#/state/reminders/allocationReminders'
import { DialogStore } from '#/state/stores/DialogStore'
import { openRequiredForm } from './openRequiredForm'
import {
  getRequiredFormsMessage,
  RequiredFormQueue,
  type SubmitType,
  type UnfilledForm,
} from './RequiredFormQueue'

/** Leads the worker through the forms of a shift, and then on to what they are required for. `findAgain`: what is left by then. */
export function startRequiredFormsFlow(
  submitType: SubmitType,
  { id: allocationId }: { id: number },
  forms: readonly UnfilledForm[],
  findAgain: () => Promise<readonly UnfilledForm[] | null>,
): void {
  const entries = forms.map((form) => ({ ...form, allocationId }))
  // Must come before the setters, since it empties what they fill. It also drops handlers of an
  // earlier flow, which would otherwise divert this one.
  RequiredFormQueue.clearStore()
  RequiredFormQueue.setFormList(entries)
  RequiredFormQueue.setSubmitType(submitType)
  RequiredFormQueue.findAgain = findAgain
  void DialogStore.open({
    title: 'RequiredForm',
    rawBody: getRequiredFormsMessage(entries),
    hasCancel: true,
    OKButton: 'allocations.fillOutForm',
    CancelButton: 'Cancel',
    onSuccessClick() {
      // Taking the entry moves the queue on, so this form isn't offered again after its
      // submission.
      const entry = RequiredFormQueue.getNextForm()
      if (!entry) return
      void cancelAllocationReminder(allocationId, 'formRequired')
      openRequiredForm(entry)
    },
    // No form has been opened yet, so there is no page to go back from.
    onCancelClick: () => RequiredFormQueue.clearStore(),
  })
}
