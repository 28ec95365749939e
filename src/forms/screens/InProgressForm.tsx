import { MissingRecord } from '#/components/classic/MissingRecord'
import { whyMissing } from '#/data/reading/whyMissing'
import type { RouteProps } from '#/state/navigation/matchRoute'
import { FormResultEditor } from '../editor/FormResultEditor'
import { checkForRequiredForms, leaveForm } from '../required/afterForm'
import { useInProgressResult } from './useInProgressResult'

/** An unfinished result that the server has: to go on with it, or to read it while somebody else does. */
export function InProgressForm({ match }: RouteProps<'/form/:id/inprogress/:form_result_id'>) {
  const { id, form_result_id: savedId } = match.params
  const { result, lockedByOther } = useInProgressResult(savedId)
  if (result === null)
    return <MissingRecord title="Form" icon="form" reason={whyMissing('forms.resultNotFound')} />
  return (
    <FormResultEditor
      formId={id}
      savedId={savedId}
      existingFormResult={result}
      isLoading={!result}
      lockedByOther={lockedByOther}
      location={match.url}
      onBackButtonPress={leaveForm}
      onSuccessfulSubmit={checkForRequiredForms}
    />
  )
}
