import { alertCircleOutline } from 'ionicons/icons'
import { translator } from '#/foundation/texts/translator'
import { Dialog, type DialogProps } from './Dialog'
import { DialogContent } from './DialogContent'

/** The caller owns `isOpen` and closes the dialog in its handlers. */
export interface ConfirmDialogProps extends DialogProps {
  onConfirm: () => void
  onCancel: () => void
}

interface Texts {
  header: string
  message: string
  confirmText: string
}

/** What both questions about lost changes have in common. */
export function ConfirmDialog({
  onConfirm,
  onCancel,
  header,
  message,
  confirmText,
  ...dialogProps
}: ConfirmDialogProps & Texts) {
  return (
    <Dialog {...dialogProps}>
      <DialogContent
        header={header}
        message={message}
        secondaryMessage={translator.t('dialog.backSecondary')}
        icon={{ icon: alertCircleOutline, color: 'danger' }}
        primaryButton={{ text: confirmText, onClick: onConfirm }}
        secondaryButton={{ text: translator.t('Cancel'), onClick: onCancel }}
      />
    </Dialog>
  )
}
