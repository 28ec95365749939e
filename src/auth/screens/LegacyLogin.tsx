import { IonContent, IonPage } from '@ionic/react'
import type { RouteProps } from '#/state/navigation/matchRoute'
import { LegacyLoginForm } from './LegacyLoginForm'

/** The form for one tenant, whose Client ID stands in the path. */
export function LegacyLogin({ match }: RouteProps<'/legacyLogin/:loginId'>) {
  return (
    <IonPage>
      <IonContent className="white-background">
        <LegacyLoginForm loginId={match.params.loginId} />
      </IonContent>
    </IonPage>
  )
}
