/*
 * Opens a required form, either new or where the worker left off. A draft on the device or a
 * result in progress leads to a dialog with both choices; without one the new form opens directly.
 * Whichever way is taken, the route is pushed first and `onOpened` runs after it.
 */
import { t } from '#/foundation/texts/translator'
import { isServerId } from '#/offline/isServerId'
import { OfflineStore } from '#/offline/OfflineStore'
import { FormProgressStore } from '#/offline/progressStores'
import { RouteStore } from '#/state/navigation/RouteStore'
import { DialogStore } from '#/state/stores/DialogStore'
import type { RequiredFormEntry } from './RequiredFormQueue'

/** The id of what the worker has begun of it. */
function begun({ form, formResult, allocationId }: RequiredFormEntry): string | undefined {
  // Both sides become numbers, so a shift id kept as "7" matches 7.
  const draft = FormProgressStore.findAll().find(
    (one) => one.id === form.id && Number(one.allocationId) === Number(allocationId),
  )
  // The draft wins when there is a result in progress too.
  return draft?.savedId ?? (formResult?.in_progress ? String(formResult.id) : undefined)
}

/** Opens the form of an entry; when it was begun already the worker chooses. `onOpened` follows the step. */
export function openRequiredForm(entry: RequiredFormEntry, onOpened: () => void = () => {}): void {
  const { form, allocationId } = entry
  const id = begun(entry)
  // The order matters to callers that remove the page beneath: it is at depth 2 only after the
  // push.
  const openNew = () => {
    RouteStore.push('/form/:id/allocation/:alloc_id', { id: form.id, alloc_id: allocationId })
    onOpened()
  }
  if (!id) return openNew()
  void DialogStore.open({
    title: 'allocations.foundInProgressFormTitle',
    rawBody: t('allocations.foundInProgressForm', form.title),
    hasCancel: true,
    keepOpen: true,
    OKButton: 'allocations.useInProgressForm',
    CancelButton: 'allocations.createNewForm',
    onSuccessClick() {
      // A result with a server id is opened from the server only while online; otherwise the saved
      // copy is used.
      if (isServerId(id) && !OfflineStore.isOffline)
        RouteStore.push('/form/:id/inprogress/:form_result_id', { id: form.id, form_result_id: id })
      else RouteStore.push('/form/:id/saved/:saved_id', { id: form.id, saved_id: id })
      onOpened()
    },
    onCancelClick: openNew,
  })
}
