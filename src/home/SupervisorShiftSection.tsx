import { observer } from 'mobx-react-lite'
import { LegacyAnalytics } from '#/state/analytics/LegacyAnalytics'
import { RouteStore } from '#/state/navigation/RouteStore'
import { PlatformSettingKey } from '#/state/settings/platformSettings'
import { AppStore } from '#/state/stores/AppStore'
import { AllocationCard } from '#/components/kit/AllocationCard'
import { useOffline } from '#/foundation/hooks'
import { t } from '#/foundation/texts/translator'
import { AllocationFormsList } from './forms/AllocationFormsList'
import { AllocationActions } from './AllocationActions'
import { openAllocation } from './AllocationSection'
import { OrderMessagesItem } from './OrderMessagesItem'
import { SiteDiaryItems } from './SiteDiaryItems'
import type { SupervisorShiftEntry } from './supervisorShifts'
import { TimesheetActions } from './TimesheetActions'

/** An order that the user supervises on the day. */
export const SupervisorShiftSection = observer(function SupervisorShiftSection({
  entry,
}: {
  entry: SupervisorShiftEntry
}) {
  const { offline } = useOffline()
  const { trackingAllocation, timesheet, orderId, date } = entry

  const openOrder = () => {
    RouteStore.push('/project-order/:id/:date', { id: orderId, date })
    LegacyAnalytics.track('MyDay', 'Supervisor', 'View Project Order Details')
  }
  const open = trackingAllocation
    ? () => openAllocation(trackingAllocation.id, 'Supervisor')
    : !offline && orderId
      ? openOrder
      : undefined
  return (
    <AllocationCard
      mapCenter={entry.mapCenter}
      location={entry.location}
      clientName={entry.clientName}
      projectName={entry.projectName}
      orderDbId={entry.orderDbId}
      orderName={entry.orderName}
      startAt={entry.startAt}
      endAt={entry.endAt}
      supervisor
      roleName={trackingAllocation?.shift?.workerRole?.name ?? t('Supervisor')}
      onCardClick={open}
    >
      {timesheet ? (
        <TimesheetActions timesheet={timesheet} />
      ) : (
        trackingAllocation && <AllocationActions allocation={trackingAllocation} />
      )}
      {AppStore.settingIsTrue(PlatformSettingKey.featureSiteDiary) && <SiteDiaryItems entry={entry} />}
      {trackingAllocation?.status?.name === 'confirmed' && (
        <AllocationFormsList allocation={trackingAllocation} />
      )}
      <OrderMessagesItem orderDbId={entry.orderDbId} orderName={entry.orderName} />
    </AllocationCard>
  )
})
