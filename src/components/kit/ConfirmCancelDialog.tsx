import { alertCircleOutline } from 'ionicons/icons'
import { t } from '#/foundation/texts/translator'
import { Dialog, type DialogProps } from './Dialog'
import { DialogContent } from './DialogContent'

/** The caller owns `isOpen` and closes the dialog in its handlers. */
interface ConfirmCancelDialogProps extends DialogProps {
  onConfirm: () => void
  onCancel: () => void
}

/** Asks before changes are discarded. */
export const ConfirmCancelDialog = ({ onConfirm, onCancel, ...dialog }: ConfirmCancelDialogProps) => (
  <Dialog {...dialog}>
    <DialogContent
      header={t('dialog.cancelHeader')}
      message={t('dialog.cancelMessage')}
      secondaryMessage={t('dialog.backSecondary')}
      icon={{ icon: alertCircleOutline, color: 'danger' }}
      primaryButton={{ text: t('dialog.confirm'), onClick: onConfirm }}
      secondaryButton={{ text: t('Cancel'), onClick: onCancel }}
    />
  </Dialog>
)
