import type { ConfirmDialogProps } from './ConfirmCancelDialog'
import { Dialog } from './Dialog'
import { DialogContent } from './DialogContent'
import { aboutLeaving } from './lostChanges'

/** Asks before a page with unsaved changes is left. */
export const ConfirmLeaveDialog = ({ onConfirm, onCancel, ...dialog }: ConfirmDialogProps) => (
  <Dialog {...dialog}>
    <DialogContent {...aboutLeaving(onConfirm, onCancel)} />
  </Dialog>
)
