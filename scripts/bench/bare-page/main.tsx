/*
 * Renders one static page of stock Ionic components, without any module of the app, so that the
 * cost of the kit can be told apart from the cost of the app. The modal and the toast stay closed:
 * they are mounted but show nothing.
 */
import '@ionic/react/css/core.css'
import {
  IonApp,
  IonButton,
  IonCard,
  IonContent,
  IonHeader,
  IonItem,
  IonLabel,
  IonList,
  IonModal,
  IonPage,
  IonRefresher,
  IonSpinner,
  IonTitle,
  IonToast,
  IonToolbar,
  setupIonicReact,
} from '@ionic/react'
import { createRoot } from 'react-dom/client'

// Sets up Ionic's configuration, which has to happen before its components first render.
setupIonicReact()

/** What any app of this kit has on its first page, and nothing of ours. */
createRoot(document.getElementById('root')!).render(
  <IonApp>
    <IonPage>
      <IonHeader>
        <IonToolbar>
          <IonTitle>Bare page</IonTitle>
        </IonToolbar>
      </IonHeader>
      <IonContent>
        <IonRefresher slot="fixed" />
        <IonCard>
          <IonList>
            <IonItem>
              <IonLabel>Ready</IonLabel>
              <IonSpinner />
            </IonItem>
          </IonList>
        </IonCard>
        <IonButton>Start</IonButton>
        <IonModal isOpen={false} />
        <IonToast isOpen={false} />
      </IonContent>
    </IonPage>
  </IonApp>,
)
