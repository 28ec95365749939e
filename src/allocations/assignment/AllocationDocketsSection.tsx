import { observer } from 'mobx-react-lite'
import { ListRow } from '#/components/kit/ListRow'
import { SectionHeader } from '#/components/kit/SectionHeader'
import { useRecord } from '#/data/queryapi/fetching/useRecord'
import { getDigitalDocketList } from '#/data/queryapi/reads'
import type { LegacyAllocation } from '#/data/queryapi/records'
import type { EntityId } from '#/data/queryapi/stores/entityTypes'
import { t } from '#/foundation/texts/translator'
import { DocketProgressStore } from '#/offline/progressStores'
import { RouteStore } from '#/state/navigation/RouteStore'
import { docketTemplatesOf } from '#/dockets/docketTemplatesOf'
import { useOnceLoaded } from './useOnceLoaded'

interface AllocationDocketsSectionProps {
  allocation: LegacyAllocation
  onLoaded: () => void
}

/** A team's docket begins with the choice of its workers. */
function openTemplate({ id: allocationId, order_task }: LegacyAllocation, id: number): void {
  if (order_task.task.is_supervisor)
    RouteStore.push('/allocation/:alloc_id/docket/:docket_id/crew/:crew_ids?', {
      alloc_id: allocationId,
      docket_id: id,
      crew_ids: 'all',
    })
  else RouteStore.push('/docketTemplate/:id/allocation/:allocationId/:crewIds?', { id, allocationId })
}

const readOfOrder = (orderId: EntityId) => getDigitalDocketList({ orderId })

/** The dockets that a shift asks for, those that were begun here, and those that are done. */
export const AllocationDocketsSection = observer(function AllocationDocketsSection({
  allocation,
  onLoaded,
}: AllocationDocketsSectionProps) {
  const submitted = useRecord(readOfOrder, allocation.order.id)
  useOnceLoaded(submitted, onLoaded)

  const saved = DocketProgressStore.findAll().filter(
    (draft) => String(draft.allocationId) === String(allocation.id),
  )
  const rows = [
    ...docketTemplatesOf(allocation).map(({ id, title }) => ({
      key: `template ${id}`,
      title,
      subtitle: t('dailyLog.allocations.template'),
      onClick: () => openTemplate(allocation, id),
    })),
    ...saved.map(({ id, savedId, title }) => ({
      key: `saved ${savedId}`,
      title,
      subtitle: t('InProgress'),
      subtitleColor: 'var(--ion-color-primary)',
      onClick: () => RouteStore.push('/docketTemplate/:id/saved/:savedId', { id, savedId }),
    })),
    ...(submitted ?? []).map(({ id, docket_template }) => ({
      key: `docket ${id}`,
      title: docket_template?.title ?? '',
      subtitle: t('Completed'),
      subtitleColor: 'var(--app-success-text)',
      onClick: () => RouteStore.push('/digitaldocket/view/:id', { id }),
    })),
  ]
  if (rows.length === 0) return null
  return (
    <>
      <SectionHeader text={t('Dockets')} />
      {rows.map(({ key, ...row }) => (
        <ListRow key={key} className="assignment-card" {...row} />
      ))}
    </>
  )
})
