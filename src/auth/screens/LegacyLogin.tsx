import { IonContent, IonPage } from '@ionic/react'
import { LegacyLoginForm } from './LegacyLoginForm'

/** The form for one tenant, whose Client ID stands in the path. */
export function LegacyLogin({ match }: { match: { params: Record<string, string | undefined> } }) {
  return (
    <IonPage>
      <IonContent className="white-background">
        <LegacyLoginForm loginId={match.params.loginId} />
      </IonContent>
    </IonPage>
  )
}
