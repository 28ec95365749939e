import { IonCard, IonSkeletonText } from '@ionic/react'
import { memo, type ReactNode } from 'react'
import { isolated } from '#/foundation/texts/isolated'
import { t } from '#/foundation/texts/translator'
import { StaticMap, StaticMapSkeleton } from './StaticMap'
import { SupervisorIcon } from './SupervisorIcon'
import './AllocationCard.css'

export interface AllocationCardProps {
  /** Latitude and longitude. */
  mapCenter?: [number, number] | null
  location?: string | null
  /** Times as they are shown. */
  startAt?: string | null
  endAt?: string | null
  /** Unless it is told, the same time twice is work in progress. */
  isInProgress?: boolean
  /** A timesheet without a scheduled shift. */
  isLoose?: boolean
  supervisor?: boolean
  roleName?: string | null
  asset?: string | null
  clientName?: string | null
  projectName?: string | null
  orderDbId?: number | null
  orderName?: string | null
  onCardClick?: () => void
  className?: string
  /** Rows under the body, which are no part of what opens the card. */
  children?: ReactNode
}

/** Where, when and as what the user works or supervises. */
export const AllocationCard = memo(function AllocationCard(props: AllocationCardProps) {
  const {
    startAt,
    endAt,
    isInProgress = startAt === endAt,
    isLoose,
    clientName,
    projectName,
    orderDbId,
    orderName,
  } = props
  const order = orderDbId && `${t('Order')} #${orderDbId}${orderName ? ` - ${orderName}` : ''}`
  const site = [clientName, projectName, order].flatMap((name) => (name ? isolated(name) : [])).join(' - ')
  return (
    <IonCard className={props.className}>
      <div className="allocation-card-body" onClick={props.onCardClick}>
        {props.mapCenter && <StaticMap center={props.mapCenter} />}
        <div className="allocation-card-texts">
          {props.location && <div className="body-1">{props.location}</div>}
          {startAt && (endAt || isInProgress) && (
            <div className="body-1 allocation-card-time">{`${startAt} - ${isInProgress ? t('InProgress') : endAt}`}</div>
          )}
          {isLoose && <div className="caption">{t('NotScheduled')}</div>}
          {props.roleName && (
            <div className="body-3 allocation-card-role">
              {props.supervisor && <SupervisorIcon />}
              {props.roleName}
            </div>
          )}
          {props.asset && <div className="body-3">{`${t('with')} ${props.asset}`}</div>}
          {site && <div className="caption">{site}</div>}
          {props.onCardClick && !isLoose && (
            <button type="button" className="body-3 allocation-card-more">{`${t('SeeMore')}...`}</button>
          )}
        </div>
      </div>
      {props.children}
    </IonCard>
  )
})

/** Stands in for a card while a day loads. */
export function AllocationCardSkeleton() {
  return (
    <IonCard aria-busy="true">
      <StaticMapSkeleton />
      <div className="allocation-card-texts">
        <div className="body-1">
          <IonSkeletonText animated className="large" />
        </div>
        {['small', 'medium', 'large'].map((width) => (
          <div key={width} className="caption">
            <IonSkeletonText animated className={width} />
          </div>
        ))}
      </div>
    </IonCard>
  )
}
