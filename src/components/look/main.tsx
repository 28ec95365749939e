import {
  IonApp,
  IonButton,
  IonButtons,
  IonContent,
  IonHeader,
  IonIcon,
  IonTitle,
  IonToolbar,
} from '@ionic/react'
import { arrowBack } from 'ionicons/icons'
import { createRoot } from 'react-dom/client'
import { ComponentsLook } from './componentSections'
import { ModalPresenterProvider } from '#/foundation/hooks/useModal'
import { ThemeRoot } from '#/foundation/theme'
import { Buttons } from './Buttons'
import { Colours } from './Colours'
import { Icons } from './Icons'
import './look.css'
import { OlderKit } from './OlderKit'
import { Overlays } from './Overlays'
import { Rows } from './Rows'
import { Type } from './Type'

/** Everything that screens are made of, on one page: for the eyes of developers, and measured by a journey. */
createRoot(document.getElementById('root')!).render(
  <ThemeRoot>
    <IonApp>
      <ModalPresenterProvider>
        <IonHeader>
          <IonToolbar>
            <IonButtons slot="start">
              <IonButton className="temp-back-button" aria-label="Back">
                <IonIcon slot="icon-only" icon={arrowBack} />
              </IonButton>
            </IonButtons>
            <IonTitle>The look</IonTitle>
            <IonButtons slot="end">
              <IonButton fill="solid">Save</IonButton>
            </IonButtons>
          </IonToolbar>
        </IonHeader>
        <IonContent>
          <Type />
          <Buttons />
          <Rows />
          <Overlays />
          <Colours />
          <Icons />
          <OlderKit />
          <ComponentsLook />
          <div className="safe-area-bottom-padding" />
        </IonContent>
      </ModalPresenterProvider>
    </IonApp>
  </ThemeRoot>,
)
