import { useEffect } from 'react'
import { MissingRecord } from '#/components/classic/MissingRecord'
import { restoreDraft, type EditedFormResult } from '#/data/queryapi/offline/formDrafts'
import { useIsHere } from '#/foundation/hooks'
import { t } from '#/foundation/texts/translator'
import { useFailedOperation } from '#/offline/queue/useFailedOperation'
import type { RouteProps } from '#/state/navigation/matchRoute'
import { RouteStore } from '#/state/navigation/RouteStore'
import { FormResultEditor } from '../editor/FormResultEditor'

/** A result that the server has refused: it is put right as the draft that it was, and found again as such. */
export function FailedForm({ match }: RouteProps<'/form/failed/:dead_letter_queue_id'>) {
  const failed = useFailedOperation(match.params.dead_letter_queue_id)
  const result = failed?.record as EditedFormResult | null | undefined
  const isHere = useIsHere()
  const id = result?.form?.id
  useEffect(() => {
    if (!id) return
    void restoreDraft(result).then((saved_id) => {
      if (isHere()) RouteStore.replace('/form/:id/saved/:saved_id', { id, saved_id })
    })
  }, [id, result, isHere])
  if (!id) return <MissingRecord title="Form" icon="form" reason={t('forms.resultNotFound')} />
  return <FormResultEditor formId={String(id)} isLoading location={match.url} />
}
