import { IonButton, IonButtons, IonIcon } from '@ionic/react'
import { chevronBack } from 'ionicons/icons'
import { RouteStore } from '#/state/navigation/RouteStore'
import { t } from '#/foundation/texts/translator'

/** At the start of a toolbar; one page back when nothing else is told. */
export function BackButton({ onClick = RouteStore.back }: { onClick?: () => void }) {
  return (
    <IonButtons slot="start">
      <IonButton className="temp-back-button" aria-label={t('error.back')} onClick={() => onClick()}>
        <IonIcon slot="icon-only" icon={chevronBack} />
      </IonButton>
    </IonButtons>
  )
}
