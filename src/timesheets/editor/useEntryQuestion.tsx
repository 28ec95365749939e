/*
 * Puts one dialog in front of actions that need a confirmation, and runs the action only when the
 * user agrees. The asking component renders `dialog` once and calls `ask` with the kind of
 * question and a callback; both are kept in state until the next question replaces them. The kind
 * picks a set of translation keys, which are translated at rendering. Cancelling or dismissing
 * only closes the dialog, and the callback is not called.
 */
import { alertCircleOutline } from 'ionicons/icons'
import { type ReactNode, useState } from 'react'
import { Dialog } from '#/components/kit/Dialog'
import { DialogContent } from '#/components/kit/DialogContent'
import { t } from '#/foundation/texts/translator'

/**
 * Shared by the deletions, each of which adds its own message.
 */
const deleting = {
  header: 'dialog.confirmDelete',
  secondaryMessage: 'dialog.deleteSecondary',
  strongSecondaryMessage: true,
  confirm: 'dialog.delete',
  cancel: 'dialog.cancel',
}
const overnight = {
  secondaryMessage: 'dialog.confirmOvernightSecondary',
  confirm: 'dialog.confirm',
  cancel: 'timesheet.cancel',
}

/** Translation keys. */
const questions = {
  overnightActivity: {
    ...overnight,
    header: 'dialog.confirmOvernightActivityHeader',
    message: 'dialog.confirmOvernightActivityMessage',
  },
  overnightAsset: {
    ...overnight,
    header: 'dialog.confirmOvernightAssetTimeHeader',
    message: 'dialog.confirmOvernightAssetTimeMessage',
  },
  deleteActivity: { ...deleting, message: 'dialog.deleteActivityMessage' },
  deleteAsset: { ...deleting, message: 'dialog.deleteAssetMessage' },
  deleteDocket: { ...deleting, message: 'docket.warning.message' },
}
/**
 * Taken from the keys of the table, so a new row there can be asked for at once.
 */
type Question = keyof typeof questions

/** Asks before an entry is deleted, or kept with times of another day. `dialog` belongs into the asking component. */
export function useEntryQuestion(): {
  ask: (question: Question, onConfirm: () => void) => void
  dialog: ReactNode
} {
  // The callback lies inside an object because React would call a bare function given to the
  // setter as an updater, which would run the action on asking.
  const [{ question, onConfirm }, setAsked] = useState<{ question?: Question; onConfirm?: () => void }>({})
  const [isOpen, setOpen] = useState(false)
  const close = () => setOpen(false)
  // Before the first question the dialog is rendered closed but still needs texts, hence the
  // fallback. `look` takes what is left of the row, such as `strongSecondaryMessage`, straight to
  // the content.
  const { header, message, secondaryMessage, confirm, cancel, ...look } =
    questions[question ?? 'deleteActivity']
  return {
    ask(next, then) {
      setAsked({ question: next, onConfirm: then })
      setOpen(true)
    },
    dialog: (
      <Dialog isOpen={isOpen} onDidDismiss={close}>
        <DialogContent
          {...look}
          header={t(header)}
          message={t(message)}
          secondaryMessage={t(secondaryMessage)}
          icon={{ icon: alertCircleOutline, color: 'danger' }}
          primaryButton={{
            text: t(confirm),
            onClick: () => {
              // Closes first, so that an action which asks again is not closed by this click.
              close()
              onConfirm?.()
            },
          }}
          secondaryButton={{ text: t(cancel), onClick: close }}
        />
      </Dialog>
    ),
  }
}
