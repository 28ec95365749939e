import { when } from 'mobx'
import { useEffect, useState } from 'react'
import { followAdoption } from '#/data/queryapi/offline/adoptServerId'
import { useIsHere } from '#/foundation/hooks'
import { isServerId } from '#/offline/isServerId'
import { OfflineStore } from '#/offline/OfflineStore'
import { FormProgressStore } from '#/offline/progressStores'
import type { SavedItem } from '#/offline/SavedItemsStore'
import type { RouteProps } from '#/state/navigation/matchRoute'
import { RouteStore } from '#/state/navigation/RouteStore'
import { DialogStore } from '#/state/stores/DialogStore'
import type { ExistingFormResult } from '../editor/FormEditing'
import { FormResultEditor } from '../editor/FormResultEditor'
import { checkForRequiredForms, leaveForm } from '../required/afterForm'
import { restoreRefused } from '../results/restoreRefused'
import { showLastAnswer } from './showLastAnswer'

function existingResult({ item, allocationId, orderId, createdTime }: SavedItem): ExistingFormResult {
  const result = item as ExistingFormResult
  return {
    ...result,
    order_resource_date_id: allocationId,
    order_id: orderId,
    created_time: result.created_time ?? createdTime,
  }
}

/** A draft on the device. One that the server has as well is joined with what is there, as long as there is a connection. */
export function SavedForm({ match }: RouteProps<'/form/:id/saved/:saved_id'>) {
  const { id, saved_id: savedId } = match.params
  const [draft, setDraft] = useState<SavedItem>()
  const isHere = useIsHere()

  useEffect(() => {
    const open = () => {
      if (!isHere()) return
      const found = FormProgressStore.get(savedId)
      if (isServerId(savedId) && !OfflineStore.isOffline)
        RouteStore.replace('/form/:id/inprogress/:form_result_id', { id, form_result_id: savedId })
      else if (found) setDraft(found)
      else
        void DialogStore.open({ title: 'savedforms.draftNotFoundTitle', OKButton: 'Ok' }).then(
          () => isHere() && RouteStore.pop(),
        )
    }
    void when(() => FormProgressStore.isReady)
      .then(() => followAdoption(savedId))
      .then(() => restoreRefused(savedId))
      .then(open)
    // The draft may get another id while it is open.
    // oxlint-disable-next-line react/exhaustive-deps
  }, [])

  useEffect(() => draft && showLastAnswer((draft.item as ExistingFormResult).result_data as never), [draft])

  return (
    <FormResultEditor
      formId={id}
      savedId={savedId}
      existingFormResult={draft && existingResult(draft)}
      isLoading={!draft}
      location={match.url}
      onBackButtonPress={leaveForm}
      onSuccessfulSubmit={checkForRequiredForms}
    />
  )
}
