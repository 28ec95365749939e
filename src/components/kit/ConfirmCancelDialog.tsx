import { Dialog, type DialogProps } from './Dialog'
import { DialogContent } from './DialogContent'
import { aboutCancelling } from './lostChanges'

/** The caller owns `isOpen` and closes the dialog in its handlers. */
export interface ConfirmDialogProps extends DialogProps {
  onConfirm: () => void
  onCancel: () => void
}

/** Asks before changes are discarded. */
export const ConfirmCancelDialog = ({ onConfirm, onCancel, ...dialog }: ConfirmDialogProps) => (
  <Dialog {...dialog}>
    <DialogContent {...aboutCancelling(onConfirm, onCancel)} />
  </Dialog>
)
