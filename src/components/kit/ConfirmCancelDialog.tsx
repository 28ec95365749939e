import { translator } from '#/foundation/texts/translator'
import { ConfirmDialog, type ConfirmDialogProps } from './ConfirmDialog'

/** Asks before changes are discarded. */
export function ConfirmCancelDialog(props: ConfirmDialogProps) {
  return (
    <ConfirmDialog
      {...props}
      header={translator.t('dialog.cancelHeader')}
      message={translator.t('dialog.cancelMessage')}
      confirmText={translator.t('dialog.confirm')}
    />
  )
}
