import { IonIcon, IonToolbar } from '@ionic/react'
import { closeOutline } from 'ionicons/icons'
import { observer } from 'mobx-react-lite'
import { openInApp } from '#/device/browser'
import { t } from '#/foundation/texts/translator'
import { useReleaseBanner } from './useReleaseBanner'
import './ReleaseBanner.css'

export const ReleaseBanner = observer(function ReleaseBanner() {
  const { isDisplayed, url, icon, message, onDismiss } = useReleaseBanner()
  if (!isDisplayed) return null
  return (
    <IonToolbar className="release-banner">
      <div className="release-banner-row">
        <button type="button" className="release-banner-message" onClick={() => void openInApp(url!)}>
          <IonIcon icon={icon} color="warning" aria-hidden="true" />
          {message}
        </button>
        {onDismiss && (
          <button type="button" className="release-banner-close" aria-label={t('Cancel')} onClick={onDismiss}>
            <IonIcon icon={closeOutline} aria-hidden="true" />
          </button>
        )}
      </div>
    </IonToolbar>
  )
})
