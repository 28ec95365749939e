import { IonApp } from '@ionic/react'
import { OfflineProvider } from '#/foundation/hooks'
import { ThemeRoot } from '#/foundation/theme'
import { AppStateView } from './AppStateView'

export function StyledApp() {
  return (
    <ThemeRoot>
      {/* Around the kit's own root, which draws the modals. */}
      <OfflineProvider>
        <IonApp>
          <AppStateView />
        </IonApp>
      </OfflineProvider>
    </ThemeRoot>
  )
}
