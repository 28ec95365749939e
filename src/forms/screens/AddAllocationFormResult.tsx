import { useEffect, useState } from 'react'
import type { RouteProps } from '#/state/navigation/matchRoute'
import type { ExistingFormResult } from '../editor/FormEditing'
import { FormResultEditor } from '../editor/FormResultEditor'
import { checkForRequiredForms, leaveForm } from '../required/afterForm'
import { prefillFromShift } from './prefill'

/** A new result of a form for a shift. */
export function AddAllocationFormResult({ match }: RouteProps<'/form/:id/allocation/:alloc_id'>) {
  const { id, alloc_id: allocationId } = match.params
  const [prefill, setPrefill] = useState<ExistingFormResult>()
  useEffect(() => void prefillFromShift(id, allocationId).then(setPrefill), [id, allocationId])
  return (
    <FormResultEditor
      formId={id}
      existingFormResult={prefill}
      isLoading={!prefill}
      isAllocationForm
      location={match.url}
      onBackButtonPress={leaveForm}
      onSuccessfulSubmit={checkForRequiredForms}
    />
  )
}
