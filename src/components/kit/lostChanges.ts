/*
 * Builds the content of the dialogs that ask before changes are lost. The two questions differ
 * only in their text keys; the caller adds what happens on each button.
 */
import { alertCircleOutline } from 'ionicons/icons'
import { t } from '#/foundation/texts/translator'
import type { DialogContentProps } from './DialogContent'

/**
 * The keys are bound first and translated only when a dialog is asked for, so the texts are those
 * of that moment.
 */
const question =
  (header: string, message: string, confirm: string) =>
  (onConfirm: () => void, onCancel?: () => void): DialogContentProps => ({
    header: t(header),
    message: t(message),
    secondaryMessage: t('dialog.backSecondary'),
    icon: { icon: alertCircleOutline, color: 'danger' },
    primaryButton: { text: t(confirm), onClick: onConfirm },
    secondaryButton: { text: t('Cancel'), onClick: onCancel },
  })

/** The questions before somebody loses what they have changed. */
export const aboutCancelling = question('dialog.cancelHeader', 'dialog.cancelMessage', 'dialog.confirm')
export const aboutLeaving = question('dialog.backHeader', 'dialog.backMessage', 'dialog.leave')
