/*
 * Draws the dialog that DialogStore currently shows and sends the answer back to the store.
 * Confirm, cancel and dismissal each pass the dialog along, so an answer stays tied to the
 * question it was given to. While the dialog is waiting, both buttons are disabled and a tap on
 * the backdrop doesn't close it.
 */
import { IonButton, IonIcon, IonSpinner } from '@ionic/react'
import { alertCircle } from 'ionicons/icons'
import { observer } from 'mobx-react-lite'
import { Dialog } from '#/components/kit/Dialog'
import { t } from '#/foundation/texts/translator'
import { DialogStore, type QueuedDialog } from '#/state/stores/DialogStore'
import './StoreDialog.css'

/** Shows the first dialog of the queue. */
export const StoreDialog = observer(function StoreDialog() {
  const { shown } = DialogStore
  // Keyed by id, so the next dialog in the queue mounts afresh and takes over no state from the
  // one before.
  return shown ? <ShownDialog key={shown.id} dialog={shown} /> : null
})

const ShownDialog = observer(function ShownDialog({ dialog }: { dialog: QueuedDialog }) {
  const { settings, isWaiting } = dialog
  const { title, rawTitle, body, rawBody, hint, detail, hasCancel, CancelButton, OKButton } = settings
  // A translation key wins over raw text. With neither, there is no heading and the body text
  // names the dialog for screen readers.
  const heading = title ? t(title) : rawTitle
  const text = body ? t(body) : rawBody
  return (
    <Dialog
      isOpen
      aria-label={heading ? undefined : text}
      // A question that stays wants an answer, and a tap beside it is none.
      backdropDismiss={!isWaiting && !settings.keepOpen}
      onDidDismiss={() => DialogStore.cancel(dialog)}
    >
      <div className="store-dialog" data-testid="store-dialog">
        {settings.isWarning && <IonIcon icon={alertCircle} color="danger" aria-hidden="true" />}
        {heading && <h2>{heading}</h2>}
        <p className="store-dialog-body">{text}</p>
        {hint && <p className="store-dialog-caption">{t(hint)}</p>}
        <div className="store-dialog-buttons">
          {hasCancel && (
            <IonButton fill="clear" disabled={isWaiting} onClick={() => DialogStore.cancel(dialog)}>
              {t(CancelButton ?? 'Cancel')}
            </IonButton>
          )}
          <IonButton disabled={isWaiting} onClick={() => DialogStore.confirm(dialog)}>
            {isWaiting ? <IonSpinner name="crescent" /> : t(OKButton ?? 'Ok')}
          </IonButton>
        </div>
        {detail && <p className="store-dialog-caption">{detail}</p>}
      </div>
    </Dialog>
  )
})
