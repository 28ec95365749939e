/*
 * A red footer button that deletes nothing by itself: a tap opens the app-wide dialog, and
 * `onDelete` runs only from that dialog's delete button. Cancel has no action of its own, so it
 * just closes the dialog.
 */
import { IonButton, IonFooter, IonToolbar } from '@ionic/react'
import { alertCircle } from 'ionicons/icons'
import { t } from '#/foundation/texts/translator'
import { openGlobalDialog } from './openGlobalDialog'

interface DeleteFooterProps {
  text: string
  /** What is asked first. */
  question: string
  /**
   * Blocks only the opening of the dialog, not the buttons of one that is already open.
   */
  disabled: boolean
  /**
   * The dialog gets the function of the render in which the button was tapped.
   */
  onDelete: () => void
}

/** At the end of a form whose record can be taken away. */
export const DeleteFooter = ({ text, question, disabled, onDelete }: DeleteFooterProps) => (
  <IonFooter className="ion-no-border">
    <IonToolbar>
      <IonButton
        fill="clear"
        color="danger"
        expand="block"
        disabled={disabled}
        onClick={() =>
          openGlobalDialog({
            header: t('dialog.confirmDelete'),
            message: question,
            secondaryMessage: t('dialog.siteDiary.deleteNote.secondaryMessage'),
            strongSecondaryMessage: true,
            icon: { icon: alertCircle, color: 'danger' },
            primaryButton: { text: t('dialog.delete'), onClick: onDelete },
            secondaryButton: { text: t('dialog.cancel') },
          })
        }
      >
        {text}
      </IonButton>
    </IonToolbar>
  </IonFooter>
)
