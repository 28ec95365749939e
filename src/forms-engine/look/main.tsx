import { IonApp } from '@ionic/react'
import { createRoot } from 'react-dom/client'
import { keepTypingInView } from '#/device/keyboard'
import { ModalPresenterProvider } from '#/foundation/hooks/useModal'
import { ThemeRoot } from '#/foundation/theme'
// The back button is its affair.
import '#/state/navigation/RouteStore'
import { FormsLook } from './FormsLook'

keepTypingInView()

/** A form with every kind of question, for the eyes of developers, and played by a journey. */
createRoot(document.getElementById('root')!).render(
  <ThemeRoot>
    <IonApp>
      <ModalPresenterProvider>
        <FormsLook />
      </ModalPresenterProvider>
    </IonApp>
  </ThemeRoot>,
)
