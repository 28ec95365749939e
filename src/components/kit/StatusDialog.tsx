import { helpCircleOutline } from 'ionicons/icons'
import { useState } from 'react'
import { t } from '#/foundation/texts/translator'
import { Dialog } from './Dialog'
import { DialogContent, type DialogButton, type DialogContentProps } from './DialogContent'
import { DialogStatus } from './DialogStatus'
import { ErrorDialogContent } from './ErrorDialogContent'
import { StatusPicture } from './StatusPicture'
import { useHeldStatus } from './useHeldStatus'
import './StatusDialog.css'

export interface StatusDialogProps {
  status: DialogStatus
  headerConfirm?: string
  headerLoading?: string
  headerSuccess?: string
  headerError?: string
  messageConfirm?: string
  messageLoading?: string
  messageSuccess?: string
  messageError?: string
  secondaryMessageError?: string
  primaryButtonConfirm?: DialogButton
  secondaryButtonConfirm?: DialogButton
  /** Laid over the confirm texts, icon and buttons. */
  confirmDialogContentProps?: DialogContentProps
  onSuccess?: () => void
  onErrorOk?: () => void
  dataTestIds?: { errorButton?: string; successButton?: string }
}

/** One dialog that walks an operation through its confirmation, its run and its result. */
export function StatusDialog(props: StatusDialogProps) {
  const { shown, onPresented, onDismissed } = useHeldStatus(props.status, props.onSuccess)

  // While the dialog closes it keeps its last face.
  const [face, setFace] = useState(shown)
  if (shown !== DialogStatus.idle && shown !== face) setFace(shown)

  return (
    <Dialog
      isOpen={shown !== DialogStatus.idle}
      backdropDismiss={false}
      onDidPresent={onPresented}
      onDidDismiss={onDismissed}
    >
      <div className="status-dialog">
        <DialogContent
          header={props.headerConfirm}
          message={props.messageConfirm}
          icon={{ icon: helpCircleOutline, color: 'primary' }}
          primaryButton={props.primaryButtonConfirm}
          secondaryButton={props.secondaryButtonConfirm}
          {...props.confirmDialogContentProps}
          visible={face === DialogStatus.confirm}
        />
        <DialogContent
          header={props.headerLoading}
          message={props.messageLoading}
          icon={<StatusPicture className="loading" />}
          visible={face === DialogStatus.loading}
        />
        <DialogContent
          header={props.headerSuccess}
          message={props.messageSuccess}
          icon={<StatusPicture className={face === DialogStatus.success ? 'success' : undefined} />}
          visible={face === DialogStatus.success}
        />
        <ErrorDialogContent
          header={props.headerError}
          message={props.messageError}
          secondaryMessage={props.secondaryMessageError}
          primaryButton={{
            text: t('Ok'),
            onClick: props.onErrorOk,
            dataTestId: props.dataTestIds?.errorButton,
          }}
          visible={face === DialogStatus.error}
        />
      </div>
    </Dialog>
  )
}
