import { memo, useRef } from 'react'
import { allocationRows } from '#/components/classic/cards/allocationCards'
import type { CardRows } from '#/components/classic/cards/CardItem'
import { InformationCard } from '#/components/classic/cards/InformationCard'
import type { LegacyAllocation } from '#/data/queryapi/records'
import { useTurnWhenNear } from '#/foundation/hooks'
import { t } from '#/foundation/texts/translator'
import { statusPaletteColor } from '#/foundation/theme/statusPaletteColor'
import { AllocationActionButtons } from '../operations/AllocationActionButtons'

interface WeekCardProps {
  allocation: LegacyAllocation
  onAllocationChange: () => void
}

/** A shift of the week. */
export const WeekCard = memo(function WeekCard({ allocation, onAllocationChange }: WeekCardProps) {
  const place = useRef<HTMLDivElement>(null)
  if (!useTurnWhenNear(place, '#scroll-area'))
    return <div ref={place} className="week-card-place" aria-busy="true" />
  const { id, order_task, status } = allocation
  return (
    <InformationCard
      rows={weekRows(allocation)}
      rowDividers={false}
      onClick={{ location: '/allocation/:id', params: { id } }}
      actions={
        order_task?.task && (
          <AllocationActionButtons allocation={allocation} onAllocationChange={onAllocationChange} />
        )
      }
      statusColor={statusPaletteColor(status.name)}
    />
  )
})

function weekRows(allocation: LegacyAllocation): CardRows {
  const { client, location, task, assets, time } = allocationRows(allocation)
  const { order } = allocation
  const number = order?.job_number
  return [
    order && {
      label: t('allocations.list.orderNumber', order.id),
      text: order.description || ' ',
      secondaryText: number && t('allocations.list.orderJobNumber', number),
      icon: 'order',
    },
    client,
    location,
    task,
    assets,
    time,
  ]
}
