import { IonApp } from '@ionic/react'
import { createRoot } from 'react-dom/client'
import { ModalPresenterProvider } from '#/foundation/hooks/useModal'
import { ThemeRoot } from '#/foundation/theme'
import { FormsLook } from './FormsLook'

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
