import { useEffect } from 'react'
import { MissingRecord } from '#/components/classic/MissingRecord'
import { t } from '#/foundation/texts/translator'
import { useFailedOperation } from '#/offline/queue/useFailedOperation'
import type { RouteProps } from '#/state/navigation/matchRoute'
import { RouteStore } from '#/state/navigation/RouteStore'
import { FormResultEditor } from '../editor/FormResultEditor'

/** A result that the server has refused: it is put right as the draft that it was, and found again as such. */
export function FailedForm({ match }: RouteProps<'/form/failed/:dead_letter_queue_id'>) {
  const failed = useFailedOperation(match.params.dead_letter_queue_id)
  const id = (failed?.record as { form?: { id: number } } | null | undefined)?.form?.id
  const saved_id = failed?.operation.entityId
  useEffect(() => {
    if (id && saved_id) RouteStore.replace('/form/:id/saved/:saved_id', { id, saved_id })
  }, [id, saved_id])
  if (!id) return <MissingRecord title="Form" icon="form" reason={t('forms.resultNotFound')} />
  return <FormResultEditor formId={String(id)} isLoading location={match.url} />
}
