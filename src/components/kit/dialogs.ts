/** The dialog kit in one import. */
export { ConfirmCancelDialog } from './ConfirmCancelDialog'
export { ConfirmLeaveDialog } from './ConfirmLeaveDialog'
export { Dialog } from './Dialog'
export { DialogContent, type DialogButton, type DialogContentProps, type DialogIcon } from './DialogContent'
export { DialogStatus } from './DialogStatus'
export { ErrorDialogContent } from './ErrorDialogContent'
export { StatusDialog, type StatusDialogProps } from './StatusDialog'
export { useDialogStatus } from './useDialogStatus'
