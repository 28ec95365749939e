/*
 * Shows an order's conversation with a composer beneath it. Received messages come from a cached
 * query and unsent ones from the writing object that the caller passes in; toDays merges both into
 * days, which are drawn as sections of cards. Sending and retrying go back through writing, so
 * this component changes no messages itself. Cards and composer share one picture viewer.
 */
import {
  IonButton,
  IonButtons,
  IonContent,
  IonFooter,
  IonHeader,
  IonIcon,
  IonModal,
  IonSkeletonText,
  IonTitle,
  IonToolbar,
} from '@ionic/react'
import { close as cross, hammer } from 'ionicons/icons'
import { useEffect, useRef, useState } from 'react'
import { ImageSlider } from '#/components/kit/ImageSlider'
import { getOrderMessages } from '#/data/dashboard/documents'
import { useCachedQuery } from '#/data/dashboard/useCachedQuery'
import { t } from '#/foundation/texts/translator'
import { toDays } from './conversation'
import { OrderMessageCard } from './OrderMessageCard'
import { OrderMessageComposer } from './OrderMessageComposer'
import type { useOrderMessages } from './useOrderMessages'
import './OrderMessages.css'

interface OrderMessagesProps {
  orderDbId: number
  orderName?: string | null
  /**
   * Owned by the caller: the unsent messages in it don't depend on this sheet staying mounted.
   */
  writing: ReturnType<typeof useOrderMessages>
  onClose: () => void
}

/** What workers and supervisors write to each other about an order: the inside of a sheet. */
export function OrderMessages({ orderDbId, orderName, writing, onClose }: OrderMessagesProps) {
  const { data, loading: isAsking } = useCachedQuery(getOrderMessages, { orderId: orderDbId })
  // Data that is already there stays on screen while it is asked for again. The skeleton appears
  // only when there is nothing to show yet, and the composer is held back for just as long.
  const loading = isAsking && !data
  // The URL is also the switch: the viewer is open while one is set. Dismissing must clear it, or
  // a tap on the same picture would change nothing and not open it again.
  const [image, setImage] = useState<string>()
  // If the query ends without data, the list still holds the unsent messages, and the empty state
  // appears only when there are none of those either.
  const days = toDays(data?.orderJournals?.edges.map(({ node }) => node) ?? [], writing.failed)
  return (
    <>
      <IonHeader className="ion-no-border">
        <IonToolbar>
          <IonButtons slot="start">
            <IonButton aria-label={t('Close')} onClick={onClose}>
              <IonIcon slot="icon-only" icon={cross} />
            </IonButton>
          </IonButtons>
          <IonTitle>
            <div className="headline-4">{t('OrderMessages')}</div>
            <div className="caption">{`${t('Order')} ${orderDbId}${orderName ? ` - ${orderName}` : ''}`}</div>
          </IonTitle>
        </IonToolbar>
      </IonHeader>
      <IonContent className="ion-padding white-background">
        {loading ? (
          <OrderMessageCardLoader />
        ) : days.length === 0 ? (
          <OrderMessagesEmptyState />
        ) : (
          <>
            {days.map(({ label, messages }) => (
              <section key={label} aria-label={label}>
                <div className="order-messages-day">
                  <span className="caption">{label}</span>
                </div>
                {messages.map((message) => (
                  <OrderMessageCard
                    key={message.id}
                    message={message}
                    onRetry={(failed) => void writing.retry(failed)}
                    onOpenImage={setImage}
                  />
                ))}
              </section>
            ))}
            <End count={days.flatMap(({ messages }) => messages).length} />
          </>
        )}
      </IonContent>
      {!loading && (
        <IonFooter className="ion-no-border">
          <OrderMessageComposer onSend={(draft) => void writing.send(draft)} onOpenImage={setImage} />
        </IonFooter>
      )}
      <IonModal isOpen={!!image} onDidDismiss={() => setImage(undefined)}>
        {image && <ImageSlider images={[{ url: image }]} onBack={() => setImage(undefined)} />}
      </IonModal>
    </>
  )
}

/** Keeps the newest message in sight. */
function End({ count }: { count: number }) {
  const end = useRef<HTMLDivElement>(null)
  // Runs at the first drawing and whenever the number of messages changes. A message that merely
  // switches between failed and retrying leaves the count alone, so the reader's place is kept.
  useEffect(() => {
    const timer = setTimeout(() => end.current?.scrollIntoView({ block: 'end' }), 50)
    // When the count changes again within the 50 ms, the earlier timer is dropped and one scroll
    // remains.
    return () => clearTimeout(timer)
  }, [count])
  return <div ref={end} />
}

/**
 * Borrows the card's class names, so the placeholder is laid out by the same styles as a message.
 */
const OrderMessageCardLoader = () => (
  <div className="order-message" aria-busy="true">
    <IonSkeletonText animated className="order-message-avatar round" />
    <div className="order-message-body">
      {['40%', '80%', '60%'].map((width) => (
        <IonSkeletonText key={width} animated style={{ width, height: 14 }} />
      ))}
    </div>
  </div>
)

const OrderMessagesEmptyState = () => (
  <div className="order-messages-empty">
    <span>
      <IonIcon icon={hammer} aria-hidden="true" />
    </span>
    {t('orderMessages.empty')}
  </div>
)
