import { IonButton, IonIcon } from '@ionic/react'
import { chatbubblesOutline } from 'ionicons/icons'
import { t } from '#/foundation/texts/translator'
import { LegacyAnalytics } from '#/state/analytics/LegacyAnalytics'
import { useOrderMessagesModal } from './useOrderMessagesModal'

/** At the end of a toolbar, while there is a connection. */
export function OrderMessagesButton({ orderDbId }: { orderDbId: number }) {
  const { open, modal } = useOrderMessagesModal({ orderDbId })
  return (
    <>
      <IonButton
        aria-label={t('OrderMessages')}
        onClick={() => {
          open()
          LegacyAnalytics.track('My Day', 'Order Messages', 'Viewed')
        }}
      >
        <IonIcon slot="icon-only" icon={chatbubblesOutline} />
      </IonButton>
      {modal}
    </>
  )
}
