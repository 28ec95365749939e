import { MissingRecord } from '#/components/classic/MissingRecord'
import { t } from '#/foundation/texts/translator'
import { useFailedOperation } from '#/offline/queue/useFailedOperation'
import type { RouteProps } from '#/state/navigation/matchRoute'
import { RouteStore } from '#/state/navigation/RouteStore'
import type { ExistingFormResult } from '../editor/FormEditing'
import { FormResultEditor } from '../editor/FormResultEditor'

/** A result that the server has refused, to be corrected and sent again. */
export function FailedForm({ match }: RouteProps<'/form/failed/:dead_letter_queue_id'>) {
  const queueId = match.params.dead_letter_queue_id
  const failed = useFailedOperation(queueId)
  const result = failed?.record as ExistingFormResult | null | undefined
  if (!result?.form) return <MissingRecord title="Form" icon="form" reason={t('forms.resultNotFound')} />
  return (
    <FormResultEditor
      formId={String(result.form.id)}
      savedId={result.id ? String(result.id) : undefined}
      existingFormResult={result}
      repairs={{ queueId, reason: failed?.operation.errorMessages?.[0] }}
      location={match.url}
      onBackButtonPress={() => RouteStore.popTo('/')}
    />
  )
}
