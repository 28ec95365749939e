import { IonContent, IonHeader, IonPage, IonToolbar } from '@ionic/react'
import { BackButton } from '#/components/kit/BackButton'
import { t } from '#/foundation/texts/translator'
import './ScreenNotice.css'

/** Stands in for the screens that are still to come. */
export function ScreenToCome() {
  return (
    <IonPage>
      <IonHeader className="ion-no-border">
        <IonToolbar>
          <BackButton />
        </IonToolbar>
      </IonHeader>
      <IonContent scrollY={false}>
        <div className="screen-notice">{t('update.cancel')}</div>
      </IonContent>
    </IonPage>
  )
}
