import { IonContent, IonPage, IonSpinner } from '@ionic/react'
import { useEffect } from 'react'
import { RouteStore } from '#/state/navigation/RouteStore'
import { leaveLostLink, sso } from '../legacy/sso'

/** Where a sign-in link leads. Its token leaves the address and the history before it is used. */
export function SingleSignOn({ match }: { match: { params: Record<string, string | undefined> } }) {
  const { region, token } = match.params
  useEffect(() => {
    if (!region || !token) return leaveLostLink()
    RouteStore.replace('/login/sso')
    void sso({ region, token })
  }, [region, token])
  return (
    <IonPage>
      <IonContent scrollY={false}>
        <div className="login-waiting">
          <IonSpinner name="crescent" color="primary" />
        </div>
      </IonContent>
    </IonPage>
  )
}
