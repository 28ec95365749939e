import { useReactiveVar } from '@apollo/client/react'
import { Dialog } from './Dialog'
import { DialogContent, type DialogButton } from './DialogContent'
import { clearGlobalDialog, closeGlobalDialog, globalDialogDetailsVar } from './openGlobalDialog'

/** The host of the app-wide confirmation dialog; the main shell mounts it once. */
export function GlobalDialog() {
  const details = useReactiveVar(globalDialogDetailsVar)
  const { isOpen = false, ...content } = details ?? {}

  // Closing comes first: the action may open the next dialog.
  const closing = (button?: DialogButton) =>
    button && {
      ...button,
      onClick: () => {
        closeGlobalDialog(content)
        button.onClick?.()
      },
    }

  return (
    <Dialog isOpen={isOpen} backdropDismiss={false} onDidDismiss={clearGlobalDialog}>
      <DialogContent
        {...content}
        primaryButton={closing(content.primaryButton)}
        secondaryButton={closing(content.secondaryButton)}
      />
    </Dialog>
  )
}
