/*
 * Puts theme, offline state and the kit's root around the app's current view. When
 * useSilentStorage reports silence, the error page replaces AppStateView, so none of the start
 * views is mounted.
 */
import { IonApp } from '@ionic/react'
import { OfflineProvider } from '#/foundation/hooks'
import { ThemeRoot } from '#/foundation/theme'
import { t } from '#/foundation/texts/translator'
import { AppStateView } from './AppStateView'
import { ErrorFallback } from './ErrorFallback'
import { useSilentStorage } from './useSilentStorage'

export function StyledApp() {
  const isSilent = useSilentStorage()
  return (
    <ThemeRoot>
      {/* Around the kit's own root, which draws the modals. */}
      <OfflineProvider>
        <IonApp>{isSilent ? <ErrorFallback error={t('error.silentStorage')} /> : <AppStateView />}</IonApp>
      </OfflineProvider>
    </ThemeRoot>
  )
}
