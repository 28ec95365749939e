/*
 * Offers two ways out of a failed start. Retry sends RETRY to the start machine, which goes back
 * to the step that failed and so takes this screen away. The reset runs only after a second
 * question, since it is not a mere repetition of the start.
 */
import { IonButton, IonContent, IonPage } from '@ionic/react'
import { useState } from 'react'
import { Dialog } from '#/components/kit/Dialog'
import { DialogContent } from '#/components/kit/DialogContent'
import { t } from '#/foundation/texts/translator'
import { useAppMachine } from './AppMachineProvider'
import { resetDevice } from '#/auth/resetDevice'
import './StartFailure.css'

/** In place of an endless spinner: the start can be tried again, or the device emptied of what may stand in its way. */
export function StartFailure() {
  const { send } = useAppMachine()
  // Holds only whether the question is open. The reset button sets it, Cancel and dismissing the
  // dialog clear it, and resetDevice is reached through the Ok button alone.
  const [isAsking, setAsking] = useState(false)

  return (
    <IonPage>
      <IonContent scrollY={false}>
        <div className="start-failure">
          <h1 className="headline-2">{t('LooksLikeSomething')}</h1>
          <p className="body-1">{t('error.refreshApp')}</p>
          <IonButton expand="block" onClick={() => send({ type: 'RETRY' })}>
            {t('Retry')}
          </IonButton>
          <IonButton expand="block" fill="clear" color="danger" onClick={() => setAsking(true)}>
            {t('myprofiles.menu.resetApplication')}
          </IonButton>
        </div>
        <Dialog isOpen={isAsking} onDidDismiss={() => setAsking(false)}>
          <DialogContent
            header={t('myprofiles.menu.resetApplication')}
            message={t('myprofiles.resetConfirm')}
            primaryButton={{ text: t('Ok'), onClick: resetDevice }}
            secondaryButton={{ text: t('Cancel'), onClick: () => setAsking(false) }}
          />
        </Dialog>
      </IonContent>
    </IonPage>
  )
}
