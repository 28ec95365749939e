import { useEffect, useState } from 'react'
import { ListRow } from '#/components/kit/ListRow'
import { SectionHeader } from '#/components/kit/SectionHeader'
import { getDigitalDocketList } from '#/data/queryapi/reads'
import type { DigitalDocket, LegacyAllocation } from '#/data/queryapi/records'
import { t } from '#/foundation/texts/translator'
import { DocketProgressStore } from '#/offline/progressStores'
import { RouteStore } from '#/state/navigation/RouteStore'
import { docketTemplatesOf } from '#/dockets/docketTemplatesOf'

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

/** The dockets that a shift asks for, those that were begun here, and those that are done. */
export function AllocationDocketsSection({ allocation, onLoaded }: AllocationDocketsSectionProps) {
  const [submitted, setSubmitted] = useState<readonly DigitalDocket[]>([])
  const orderId = allocation.order.id
  useEffect(() => {
    let isCurrent = true
    void getDigitalDocketList({ orderId }).then((found) => {
      if (!isCurrent) return
      setSubmitted(found ?? [])
      onLoaded()
    })
    return () => {
      isCurrent = false
    }
    // The caller is told once for each order.
    // oxlint-disable-next-line react/exhaustive-deps
  }, [orderId])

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
    ...submitted.map(({ id, docket_template }) => ({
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
}
