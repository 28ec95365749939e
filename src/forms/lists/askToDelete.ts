import { decideAsShown } from '#/data/writing/asShown'
import { getFormResult } from '#/data/queryapi/reads'
import type { FormResult } from '#/data/queryapi/records'
import { PagedStore } from '#/data/queryapi/stores/PagedStore'
import { deleteInProgressForm } from '#/data/queryapi/writes/formResults'
import { tellWhyNot } from '#/data/writing/tellWhyNot'
import { DialogStore } from '#/state/stores/DialogStore'

/** By whom and when it was changed last, as its card tells, and whether it can still be given up. */
const stateOf = ({ modified_by, modified_time, in_progress }: FormResult) => [
  modified_by?.id,
  modified_time,
  in_progress,
]

/** Gives up an unfinished result as it was `shown`: others may have gone on with it. */
export const deleteForm = (shown: FormResult): Promise<{ success: boolean }> =>
  decideAsShown<FormResult | undefined, { success: boolean }>({
    name: 'formDeletion',
    shown: stateOf(shown),
    read: () => getFormResult.anew(shown.id),
    show: (newest) => stateOf(newest ?? shown),
    send: () => deleteInProgressForm(shown.id),
  })

/** If the user means it. */
export function askToDelete(formResult: FormResult, onDeleted: () => unknown): void {
  void DialogStore.open({
    title: 'Delete',
    body: 'inProgressForms.confirmDelete',
    hasCancel: true,
    async onSuccessClick() {
      tellWhyNot(await deleteForm(formResult))
      PagedStore.formResults.flushCache()
      await onDeleted()
    },
  })
}
