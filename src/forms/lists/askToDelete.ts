import { deleteInProgressForm } from '#/data/queryapi/writes/formResults'
import { DialogStore } from '#/state/stores/DialogStore'

/** Gives up an unfinished result, if the user means it. */
export function askToDelete(id: number, onDeleted: () => unknown): void {
  void DialogStore.open({
    title: 'Delete',
    body: 'inProgressForms.confirmDelete',
    hasCancel: true,
    async onSuccessClick() {
      await deleteInProgressForm(id)
      await onDeleted()
    },
  })
}
