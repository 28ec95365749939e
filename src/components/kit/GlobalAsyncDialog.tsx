import { useReactiveVar } from '@apollo/client/react'
import { useState } from 'react'
import { t } from '#/foundation/texts/translator'
import { Dialog } from './Dialog'
import { DialogContent } from './DialogContent'
import { operationVar, type ShownOperation } from './runBehindDialog'
import { ErrorPicture, StatusPicture } from './StatusPicture'
import { useHeldStatus } from './useHeldStatus'
import './GlobalAsyncDialog.css'

/** Shows the operation that runs behind it, then how it ended; the main shell mounts it once. */
export function GlobalAsyncDialog() {
  const operation = useReactiveVar(operationVar)
  return operation && <OperationDialog {...operation} />
}

function OperationDialog({ status, reason, onSeen, ...texts }: ShownOperation) {
  const { shown, onPresented, onDismissed } = useHeldStatus(status, onSeen)

  // While the dialog closes it keeps its last face.
  const [face, setFace] = useState(shown)
  if (shown !== 'closed' && shown !== face) setFace(shown)

  return (
    <Dialog
      isOpen={shown !== 'closed'}
      backdropDismiss={false}
      onDidPresent={onPresented}
      onDidDismiss={onDismissed}
    >
      <div className="async-dialog">
        <DialogContent
          header={texts.headerLoading}
          message={texts.messageLoading}
          icon={<StatusPicture className="loading" />}
          visible={face === 'loading'}
        />
        <DialogContent
          header={texts.headerSuccess}
          message={texts.messageSuccess}
          icon={<StatusPicture className={face === 'success' ? 'success' : undefined} />}
          visible={face === 'success'}
        />
        <DialogContent
          header={texts.headerError}
          message={texts.messageError}
          icon={<ErrorPicture />}
          secondaryMessage={reason}
          primaryButton={{ text: t('Ok'), onClick: onSeen }}
          visible={face === 'error'}
        />
      </div>
    </Dialog>
  )
}
