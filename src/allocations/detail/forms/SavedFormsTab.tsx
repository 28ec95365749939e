/*
 * Lists the drafts that the device's progress store holds for one allocation. Without the
 * collaboration flag they go to `SavedFormList` as they are. With it, each is reshaped into a
 * `FormResult` for the grouped list, and its `id` carries the draft's saved id back into opening
 * and deleting.
 */
import { observer } from 'mobx-react-lite'
import type { FormResult, LegacyAllocation } from '#/data/queryapi/records'
import { SavedFormList } from '#/forms/lists/SavedFormList'
import { attachmentFolder, deleteResultAttachments } from '#/offline/attachmentFolders'
import { FormProgressStore } from '#/offline/progressStores'
import type { SavedItem } from '#/offline/SavedItemsStore'
import { AnalyticsTracker } from '#/state/analytics/AnalyticsTracker'
import { FeatureFlags } from '#/state/flags/featureFlags'
import { RouteStore } from '#/state/navigation/RouteStore'
import { AppStore } from '#/state/stores/AppStore'
import { DialogStore } from '#/state/stores/DialogStore'
import { FormResultGroupList } from './FormResultGroupList'

/** The forms that were begun for a shift, as the device holds them. */
export const SavedFormsTab = observer(function SavedFormsTab({
  allocation,
}: {
  allocation: LegacyAllocation
}) {
  // Both ids are compared as strings, so 12 and '12' count as the same allocation.
  const drafts = FormProgressStore.findAll().filter(
    ({ allocationId }) => String(allocationId) === String(allocation.id),
  )
  if (!FeatureFlags.formsEnableCollaboration.isEnabled()) return <SavedFormList savedForms={drafts} />
  return (
    <FormResultGroupList
      allocation={allocation}
      formResults={drafts.map(toResult)}
      onClick={({ id, form }) => RouteStore.push('/form/:id/saved/:saved_id', { id: form.id, saved_id: id })}
      onDelete={askToDelete}
    />
  )
})

/**
 * The fields after the spread win over those of the item, while `past_versions` before it is only
 * a default. `savedId` has to be numeric text: '1700' becomes 1700 here and '1700' again when the
 * draft is deleted.
 */
function toResult({ item, savedId, createdTime }: SavedItem): FormResult {
  const created_by = { id: Number(AppStore.user?.user_id), full_name: AppStore.user?.fullName ?? '' }
  return {
    past_versions: [],
    ...item,
    id: Number(savedId),
    created_by,
    created_time: createdTime,
  } as unknown as FormResult
}

const askToDelete = ({ id }: FormResult) =>
  void DialogStore.open({
    title: 'Delete',
    body: 'savedforms.confirmDelete',
    hasCancel: true,
    onSuccessClick: deleteSavedFormAction(String(id)),
  })

/** With the files that were added to it. */
const deleteSavedFormAction = (savedId: string) => async (): Promise<void> => {
  AnalyticsTracker.track('DeleteSavedForm')
  // Read before the removal, since the answers are needed for the attachments and are gone from
  // the store afterwards. A draft that is not found gives an empty list.
  const { result_data: answers = [] } = (FormProgressStore.get(savedId)?.item ?? {}) as {
    result_data?: object[]
  }
  await FormProgressStore.remove(savedId)
  // Comes last, so a removal that fails leaves the draft with its files.
  await deleteResultAttachments(attachmentFolder('Forms', savedId), answers)
}
