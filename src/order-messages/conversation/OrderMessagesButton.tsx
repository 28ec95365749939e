import { IonButton, IonIcon } from '@ionic/react'
import { chatbubblesOutline } from 'ionicons/icons'
import { t } from '#/foundation/texts/translator'
import { useOffline } from '#/foundation/hooks'
import { LegacyAnalytics } from '#/state/analytics/LegacyAnalytics'
import { useOrderMessagesModal } from './useOrderMessagesModal'

/** At the end of a toolbar, while there is a connection. When it goes, an open conversation stays with all that was typed. */
export function OrderMessagesButton({ orderDbId }: { orderDbId: number }) {
  const { offline } = useOffline()
  const { open, modal } = useOrderMessagesModal({ orderDbId })
  return (
    <>
      {!offline && (
        <IonButton
          aria-label={t('OrderMessages')}
          onClick={() => {
            open()
            LegacyAnalytics.track('My Day', 'Order Messages', 'Viewed')
          }}
        >
          <IonIcon slot="icon-only" icon={chatbubblesOutline} />
        </IonButton>
      )}
      {modal}
    </>
  )
}
