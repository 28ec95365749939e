/*
 * Opens the editor on a docket from a failed operation in the queue. The operation gives both the
 * refused record and the id under which corrections are kept as a draft.
 */
import { MissingRecord } from '#/components/classic/MissingRecord'
import { t } from '#/foundation/texts/translator'
import { useFailedOperation } from '#/offline/queue/useFailedOperation'
import type { RouteProps } from '#/state/navigation/matchRoute'
import { DigitalDocketEditor } from '../editor/DigitalDocketEditor'
import { docketDraftOf, type DocketDraft } from '../records/docketDrafts'

/** A docket that the server has refused, to be corrected, signed and sent again. */
export function FailedDocket({ match }: RouteProps<'/digitaldocket/failed/:queueId'>) {
  const failed = useFailedOperation(match.params.queueId)
  const docket = failed?.record as DocketDraft | null | undefined
  // Without a template on the record there is no id to give the editor, so such a record counts as
  // missing too.
  if (!failed || !docket?.docket_template)
    return <MissingRecord title="Docket" icon="docket" reason={t('dockets.resultNotFound')} />
  // The editor gets this id as savedId and the draft is looked up by it, so a later visit finds
  // the corrections before the refused record.
  const { entityId } = failed.operation
  return (
    <DigitalDocketEditor
      templateId={String(docket.docket_template.id)}
      savedId={entityId}
      // What was corrected already
      existingDocketResult={docketDraftOf(entityId) ?? docket}
      location={match.url}
    />
  )
}
