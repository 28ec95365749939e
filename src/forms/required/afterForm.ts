import { RouteStore } from '#/state/navigation/RouteStore'
import { whileSessionLasts } from '#/state/session'
import { DialogStore } from '#/state/stores/DialogStore'
import { sessionVar } from '#/util/sessionVar'
import { openRequiredForm } from './openRequiredForm'
import { getRequiredFormsMessage, RequiredFormQueue } from './RequiredFormQueue'

/**
 * The worker has walked away from a required form: whoever asked for it doesn't ask again by itself. Who opens one sets it,
 * and only a submission takes it back: a form can be left before it has come.
 */
export const requiredFormsCheckCanceled = sessionVar(false)

/** After a form was submitted: the next required one, then what they were required for, else back to where it was opened. */
export async function checkForRequiredForms(): Promise<void> {
  requiredFormsCheckCanceled(false)
  const { hasNext, findAgain } = RequiredFormQueue
  if (!hasNext || !findAgain) return goOn()
  const { actionId } = RouteStore
  await whileSessionLasts(async (here) => {
    const unfilled = await here(findAgain())
    if (RouteStore.actionId !== actionId) return
    if (!unfilled) return leaveForm()
    RequiredFormQueue.keepOnly(unfilled)
    goOn()
  })
}

function goOn(): void {
  const next = RequiredFormQueue.getNextForm()
  if (RequiredFormQueue.onSubmitted) return RequiredFormQueue.onSubmitted(next)
  if (next)
    return void DialogStore.open({
      title: 'RequiredForm',
      rawBody: getRequiredFormsMessage(RequiredFormQueue.formsToFill),
      hasCancel: true,
      OKButton: 'allocations.fillOutForm',
      CancelButton: 'Cancel',
      // The way back shall not lead to the form that was submitted.
      onSuccessClick: () => openRequiredForm(next, () => RouteStore.removeFromStack({ depth: 2 })),
      onCancelClick: leaveForm,
    })
  const [id] = RequiredFormQueue.allocationIds
  if (id === undefined) return RouteStore.pop()
  openGoal(id)
  RequiredFormQueue.clearStore()
  RouteStore.removeFromStack({ previousStack: 1 })
}

function openGoal(id: number): void {
  const { submitType, docketId } = RequiredFormQueue
  if (submitType === 'docket')
    RouteStore.pushModal('/allocation/:id/addtimesheet/digitaldocket/:digital_doc_id', {
      id,
      digital_doc_id: docketId!,
    })
  else if (submitType === 'checkout') RouteStore.pushModal('/allocation/:id/checkout', { id })
  else RouteStore.pushModal('/allocation/:id/addtimesheet', { id })
}

/** The worker leaves a required form without submitting it, by whichever way back, or doesn't begin it. */
export function leaveForm(): void {
  const { onBack } = RequiredFormQueue
  RequiredFormQueue.clearStore()
  if (onBack) return onBack()
  requiredFormsCheckCanceled(true)
  RouteStore.pop()
}
