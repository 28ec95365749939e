import { IonButton } from '@ionic/react'
import { t } from '#/foundation/texts/translator'
import './NothingToShow.css'

interface NothingToShowProps {
  /** Already translated. */
  reason: string
  onRetry?: () => unknown
}

/** Fills a page that has no content. */
export const NothingToShow = ({ reason, onRetry }: NothingToShowProps) => (
  <div className="nothing-to-show">
    <p>{reason}</p>
    {onRetry && <IonButton onClick={() => onRetry()}>{t('Retry')}</IonButton>}
  </div>
)
