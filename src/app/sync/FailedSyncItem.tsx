import { IonButton, IonCard, IonCardContent, IonIcon } from '@ionic/react'
import { alertCircleOutline } from 'ionicons/icons'
import { t } from '#/foundation/texts/translator'
import './FailedSyncItem.css'

export interface FailedItemDetails {
  actionType: 'review' | 'retry'
  message: string
}

export interface FailedSyncItemProps {
  title: string
  itemDetails?: FailedItemDetails
  onDiscard: () => void
  onReview: () => void
  closeModal: () => void
}

/** One change that did not reach the server. */
export function FailedSyncItem({ title, itemDetails, onDiscard, onReview, closeModal }: FailedSyncItemProps) {
  const isRetry = itemDetails?.actionType === 'retry'
  const review = () => {
    onReview()
    // A review goes on at another screen.
    if (!isRetry) closeModal()
  }
  return (
    <IonCard className="failed-sync-item">
      <IonCardContent>
        <div className="failed-sync-item-title">
          <IonIcon icon={alertCircleOutline} color="danger" />
          <div className="headline-4">{title}</div>
        </div>
        {itemDetails?.message && <div className="caption">{itemDetails.message}</div>}
        <div className="failed-sync-item-actions">
          <IonButton fill="clear" onClick={onDiscard}>
            {t('Discard')}
          </IonButton>
          <IonButton onClick={review}>{t(isRetry ? 'Retry' : 'Review')}</IonButton>
        </div>
      </IonCardContent>
    </IonCard>
  )
}
