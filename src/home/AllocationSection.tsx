import { IonChip } from '@ionic/react'
import { allocationStatusClassNames, allocationStatusLabels } from '#/allocations/allocationStatus'
import { LegacyAnalytics } from '#/state/analytics/LegacyAnalytics'
import { formatEndTime, formatIsoTime } from '#/util/dates'
import { AllocationCard } from '#/components/kit/AllocationCard'
import { viewTrackingAllocation } from '#/allocations/trackingAllocationActions'
import { t } from '#/foundation/texts/translator'
import { AllocationFormsList } from './forms/AllocationFormsList'
import { AllocationActions, type WithAllocation } from './AllocationActions'
import { OrderMessagesItem } from './OrderMessagesItem'
import { cardPlace } from '#/allocations/locationSource'
import './AllocationSection.css'

/** Opens an allocation from its card; `who` sees it is told to the analytics. */
export function openAllocation(id: string, who: 'Worker' | 'Supervisor'): void {
  viewTrackingAllocation(id)
  LegacyAnalytics.track('My Day', who, 'View Allocation Details')
}

/** The worker's own shift that has no timesheet yet. */
export function AllocationSection({ allocation }: WithAllocation) {
  const { order, site, shift, asset, id } = allocation
  const isDeclined = allocation.status?.name === 'declined'
  return (
    <AllocationCard
      {...cardPlace(order, site?.project)}
      className="allocation-section"
      clientName={site?.client?.name}
      projectName={site?.project?.name}
      orderDbId={order?.orderId}
      orderName={order?.name}
      startAt={shift && formatIsoTime(shift.startAt)}
      endAt={shift && formatEndTime(shift.startAt, shift.endAt)}
      roleName={shift?.workerRole?.name}
      asset={asset?.name}
      onCardClick={() => openAllocation(id, 'Worker')}
    >
      {isDeclined && (
        <IonChip className={`allocation-section-status ${allocationStatusClassNames.declined}`}>
          {t(allocationStatusLabels.declined)}
        </IonChip>
      )}
      <AllocationActions allocation={allocation} />
      {allocation.status?.name === 'confirmed' && <AllocationFormsList allocation={allocation} />}
      <OrderMessagesItem orderDbId={order?.orderId} orderName={order?.name} />
    </AllocationCard>
  )
}
