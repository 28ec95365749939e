import { IonButton, IonIcon } from '@ionic/react'
import { useState } from 'react'
import { t } from '#/foundation/texts/translator'
import { Refused } from '#/offline/queue/outcome'
import './NothingToShow.css'

interface NothingToShowProps {
  /** Already translated. */
  reason: string
  /** Over the text. */
  icon?: string
  onRetry?: () => unknown
}

/** Fills a page that has no content. What a server says against it is told in its own words. */
export function NothingToShow({ reason, icon, onRetry }: NothingToShowProps) {
  const [refusal, setRefusal] = useState<string>()
  const retry = async () => {
    try {
      await onRetry?.()
    } catch (error) {
      console.error('[gt]: Another try has failed:', error)
      setRefusal(error instanceof Refused ? error.message : undefined)
    }
  }
  return (
    <div className="nothing-to-show">
      {icon && <IonIcon icon={icon} aria-hidden="true" />}
      <p>{refusal || reason}</p>
      {onRetry && <IonButton onClick={() => void retry()}>{t('Retry')}</IonButton>}
    </div>
  )
}
