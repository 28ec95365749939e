/*
 * Shows an error text with two ways out and reports it to analytics. ErrorBoundary draws it in
 * place of its whole tree, so it must manage without the contexts that Root provides inside the
 * boundary.
 */
import { IonButton, IonContent, IonIcon, IonPage } from '@ionic/react'
import { alertCircle } from 'ionicons/icons'
import { useEffect } from 'react'
import { t } from '#/foundation/texts/translator'
import { LegacyAnalytics } from '#/state/analytics/LegacyAnalytics'
import { getShownAddress } from '#/state/navigation/hashPath'
import { RouteStore } from '#/state/navigation/RouteStore'
import { AppStore } from '#/state/stores/AppStore'
import './ErrorFallback.css'

/** Both ways out start the app anew: what failed may have left anything behind. */
function goBack(): void {
  // Has to come before the reload, which ends the running page.
  RouteStore.setToPrevious()
  window.location.reload()
}

function goHome(): void {
  // Carries no "#" part, so the browser loads the page anew instead of only moving within it.
  window.location.assign('./')
}

export function ErrorFallback({ error }: { error: string }) {
  // Reports again only when the text changes, not on every drawing.
  useEffect(() => {
    const { platform, browserVersion, gt1Version, isWebClient } = AppStore.device
    LegacyAnalytics.track('Groundtally Error', 'Catch All', 'Error', {
      deviceOS: platform,
      error,
      url: getShownAddress(),
      navigationStack: RouteStore.getNavigationStack().flat(),
      browserVersion,
      gtVersion: gt1Version,
      isWebClient,
      platform,
    })
  }, [error])

  return (
    <IonPage>
      <IonContent scrollY={false}>
        <div className="error-fallback">
          <IonIcon icon={alertCircle} color="danger" />
          <h1>{error}</h1>
          <IonButton onClick={goBack}>{t('error.back')}</IonButton>
          <IonButton fill="clear" onClick={goHome}>
            {t('error.goHome')}
          </IonButton>
        </div>
      </IonContent>
    </IonPage>
  )
}
