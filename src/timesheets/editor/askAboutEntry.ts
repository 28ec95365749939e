/*
 * Opens a dialog before an entry is deleted or kept with times of another day, and runs the given
 * action if the worker confirms. The questions are data: two shared bases are spread into the
 * single ones, which add their own message.
 */
import { alertCircleOutline } from 'ionicons/icons'
import { openGlobalDialog } from '#/components/kit/openGlobalDialog'
import { t } from '#/foundation/texts/translator'

const deleting = {
  header: 'dialog.confirmDelete',
  secondaryMessage: 'dialog.deleteSecondary',
  strongSecondaryMessage: true,
  confirm: 'dialog.delete',
  cancel: 'dialog.cancel',
}
/**
 * Has no header, unlike `deleting`: each overnight question must bring its own, since
 * `askAboutEntry` translates one for each question.
 */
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

/** Asks before an entry is deleted, or kept with times of another day. */
export function askAboutEntry(question: keyof typeof questions, onConfirm: () => void): void {
  // `look` keeps what is not a translation key: `strongSecondaryMessage` for deleting, nothing for
  // overnight. The call does not wait for an answer, so what depends on it belongs in `onConfirm`;
  // cancelling runs no action.
  const { header, message, secondaryMessage, confirm, cancel, ...look } = questions[question]
  openGlobalDialog({
    ...look,
    header: t(header),
    message: t(message),
    secondaryMessage: t(secondaryMessage),
    icon: { icon: alertCircleOutline, color: 'danger' },
    primaryButton: { text: t(confirm), onClick: onConfirm },
    secondaryButton: { text: t(cancel) },
  })
}
