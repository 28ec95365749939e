import { translator } from '#/foundation/texts/translator'
import { ConfirmDialog, type ConfirmDialogProps } from './ConfirmDialog'

/** Asks before a page with unsaved changes is left. */
export function ConfirmLeaveDialog(props: ConfirmDialogProps) {
  return (
    <ConfirmDialog
      {...props}
      header={translator.t('dialog.backHeader')}
      message={translator.t('dialog.backMessage')}
      confirmText={translator.t('dialog.leave')}
    />
  )
}
