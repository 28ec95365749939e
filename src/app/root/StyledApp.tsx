import { IonApp } from '@ionic/react'
import { ThemeRoot } from '#/foundation/theme'
import { AppStateView } from './AppStateView'

export function StyledApp() {
  return (
    <ThemeRoot>
      <IonApp>
        <AppStateView />
      </IonApp>
    </ThemeRoot>
  )
}
