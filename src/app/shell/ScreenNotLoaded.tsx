import { IonButton, IonContent, IonPage } from '@ionic/react'
import { t } from '#/foundation/texts/translator'
import { RouteStore } from '#/state/navigation/RouteStore'
import './ScreenNotice.css'

/** The connection went before the screen's code had come. */
export function ScreenNotLoaded({ onRetry }: { onRetry: () => void }) {
  return (
    <IonPage>
      <IonContent scrollY={false}>
        <div className="screen-notice">
          {t('offline.informationNotDisplayed')}
          <div>
            <IonButton onClick={onRetry}>{t('Retry')}</IonButton>
            <IonButton fill="clear" onClick={RouteStore.back}>
              {t('error.back')}
            </IonButton>
          </div>
        </div>
      </IonContent>
    </IonPage>
  )
}
