import { IonButton, IonIcon } from '@ionic/react'
import { t } from '#/foundation/texts/translator'
import './NothingToShow.css'

interface NothingToShowProps {
  /** Already translated. */
  reason: string
  /** Over the text. */
  icon?: string
  onRetry?: () => unknown
}

/** Fills a page that has no content. */
export const NothingToShow = ({ reason, icon, onRetry }: NothingToShowProps) => (
  <div className="nothing-to-show">
    {icon && <IonIcon icon={icon} aria-hidden="true" />}
    <p>{reason}</p>
    {onRetry && <IonButton onClick={() => onRetry()}>{t('Retry')}</IonButton>}
  </div>
)
