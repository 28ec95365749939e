import { IonCard, IonIcon, IonSkeletonText } from '@ionic/react'
import { chevronForward } from 'ionicons/icons'
import { StaticMap } from '#/components/kit/StaticMap'
import type { WorkerOrderDetailsFragment } from '#/data/dashboard/documents'
import { orderStatusLabel } from '#/foundation/texts/statusLabels'
import { t } from '#/foundation/texts/translator'
import { orderDateRangeText, shiftCountText } from './orderTexts'
import './WorkerOrderCard.css'

const statusColors: Partial<Record<string, string>> = {
  PENDING: 'warning',
  CONFIRMED: 'success',
  COMPLETED: 'success',
  DECLINED: 'danger',
  NEW: 'primary',
}

interface WorkerOrderCardProps {
  order: WorkerOrderDetailsFragment
  onShiftsClick: () => void
}

/** An order with its place, and the way to its shifts. */
export function WorkerOrderCard({ order, onShiftsClick }: WorkerOrderCardProps) {
  const { orderId, name, startAt, endAt, client, project, status, locationOne } = order
  const statusName = status?.name ?? ''
  const borderLeftColor = `var(--ion-color-${statusColors[statusName] ?? 'dark-tint'})`
  const place = locationOne?.coordinates
  return (
    <section className="worker-order">
      <h2 className="headline-3">{name}</h2>
      <div className="body-3 worker-order-note">{orderDateRangeText(startAt, endAt)}</div>
      <IonCard style={{ borderLeftColor }}>
        {place && <StaticMap center={[place.latitude, place.longitude]} />}
        <div className="worker-order-texts">
          <div className="headline-4 worker-order-capitalised">
            {[client?.name, project?.name].filter(Boolean).join(' / ')}
          </div>
          <div className="body-3">{`${t('Order')} # ${orderId}`}</div>
          <div className="body-3 worker-order-capitalised">
            {`${t('Status')}: ${orderStatusLabel({ name: statusName.replace('_', ' ').toLowerCase() })}`}
          </div>
        </div>
      </IonCard>
      <IonCard button style={{ borderLeftColor }} onClick={onShiftsClick}>
        <div className="worker-order-shifts">
          <div className="worker-order-texts">
            <div className="headline-4">{t('Shifts')}</div>
            <div className="body-3 worker-order-note">
              {shiftCountText(order.totalOrderRoleCount ?? 0, order.totalShiftCount ?? 0)}
            </div>
          </div>
          <IonIcon icon={chevronForward} color="secondary" />
        </div>
      </IonCard>
    </section>
  )
}

const bars = (...widths: string[]) =>
  widths.map((width) => <IonSkeletonText key={width} animated style={{ width }} />)

export const WorkerOrderCardSkeleton = () => (
  <section className="worker-order" aria-busy="true">
    {bars('60%', '75%')}
    <IonCard>
      <div className="worker-order-texts">{bars('70%', '30%', '40%')}</div>
    </IonCard>
    <IonCard>
      <div className="worker-order-texts">{bars('20%', '65%')}</div>
    </IonCard>
  </section>
)
