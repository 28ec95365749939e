import { translator } from '#/foundation/texts/translator'
import { ConfirmDialog, type ConfirmDialogProps } from './ConfirmDialog'

/** Asks before a page with unsaved changes is left. */
export function ConfirmLeaveDialog({
  header = translator.t('dialog.backHeader'),
  ...props
}: ConfirmDialogProps & { header?: string }) {
  return (
    <ConfirmDialog
      {...props}
      header={header}
      message={translator.t('dialog.backMessage')}
      confirmText={translator.t('dialog.leave')}
    />
  )
}
