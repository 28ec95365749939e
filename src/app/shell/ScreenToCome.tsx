import { IonButton, IonButtons, IonContent, IonHeader, IonIcon, IonPage, IonToolbar } from '@ionic/react'
import { chevronBack } from 'ionicons/icons'
import { t } from '#/foundation/texts/translator'
import { RouteStore } from '../navigation/RouteStore'
import './ScreenNotice.css'

/** Stands in for the screens that are still to come. */
export function ScreenToCome() {
  return (
    <IonPage>
      <IonHeader className="ion-no-border">
        <IonToolbar>
          <IonButtons slot="start">
            <IonButton aria-label={t('error.back')} onClick={RouteStore.back}>
              <IonIcon slot="icon-only" icon={chevronBack} />
            </IonButton>
          </IonButtons>
        </IonToolbar>
      </IonHeader>
      <IonContent scrollY={false}>
        <div className="screen-notice">{t('update.cancel')}</div>
      </IonContent>
    </IonPage>
  )
}
