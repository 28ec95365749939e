/*
 * Offers a button for each overlay: three toasts, a modal and an action sheet. Toasts and the
 * sheet are described at the click, while the modal's component and props are handed over at each
 * render and its button only calls `modal.open`.
 */
import { IonButton, IonContent, IonHeader, IonTitle, IonToolbar, useIonActionSheet } from '@ionic/react'
import { useModal } from '#/foundation/hooks/useModal'
import { useToast } from '#/foundation/hooks/useToast'
import { Section } from './Section'

function Card({ close }: { close: () => void }) {
  return (
    <>
      <IonHeader>
        <IonToolbar>
          <IonTitle>A modal</IonTitle>
        </IonToolbar>
      </IonHeader>
      <IonContent>
        <Section title="Over the page">
          <IonButton onClick={close}>Close the modal</IonButton>
        </Section>
      </IonContent>
    </>
  )
}

export function Overlays() {
  const toast = useToast()
  // The arrow function puts off reading `modal` until the modal is closed. `modal` is not yet
  // initialised while its own props are built, so passing `modal.close` directly would throw a
  // ReferenceError.
  const modal = useModal(Card, { close: () => modal.close() })
  const [present] = useIonActionSheet()
  return (
    <Section title="Toasts and modals">
      <div className="look-flow">
        <IonButton onClick={() => toast.info('Syncing your offline changes...', { duration: 3000 })}>
          Info
        </IonButton>
        <IonButton onClick={() => toast.success('Timesheet saved', { duration: 3000 })}>Success</IonButton>
        <IonButton onClick={() => toast.error('Failed to upload. Try again.', { duration: 3000 })}>
          Error
        </IonButton>
        <IonButton onClick={modal.open}>Modal</IonButton>
        <IonButton
          onClick={() =>
            present({ header: 'Picture', buttons: ['Take photo', { text: 'Cancel', role: 'cancel' }] })
          }
        >
          Sheet
        </IonButton>
      </div>
    </Section>
  )
}
