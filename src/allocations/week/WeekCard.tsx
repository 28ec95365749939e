import { memo, useEffect, useRef, useState } from 'react'
import { allocationRows } from '#/components/classic/cards/allocationCards'
import type { CardRows } from '#/components/classic/cards/CardItem'
import { InformationCard } from '#/components/classic/cards/InformationCard'
import type { LegacyAllocation } from '#/data/queryapi/records'
import { useTurn } from '#/foundation/hooks'
import { t } from '#/foundation/texts/translator'
import { statusPaletteColor } from '#/foundation/theme/statusPaletteColor'
import { AllocationActionButtons } from '../operations/AllocationActionButtons'

interface WeekCardProps {
  allocation: LegacyAllocation
  onAllocationChange: () => void
}

/** A shift of the week. There may be hundreds: a card is drawn when it comes near, each in its turn. */
export const WeekCard = memo(function WeekCard(props: WeekCardProps) {
  const place = useRef<HTMLDivElement>(null)
  const [isNear, setNear] = useState(false)
  useEffect(() => {
    if (isNear) return
    const root = place.current!.closest('#scroll-area')
    const observer = new IntersectionObserver(
      (entries) => entries.some(({ isIntersecting }) => isIntersecting) && setNear(true),
      { root, rootMargin: '100% 0px' },
    )
    observer.observe(place.current!)
    return () => observer.disconnect()
  }, [isNear])
  return isNear ? <CardInTurn {...props} /> : <div ref={place} className="week-card-place" />
})

function CardInTurn({ allocation, onAllocationChange }: WeekCardProps) {
  const isDrawn = useTurn()
  if (!isDrawn) return <div className="week-card-place" aria-busy="true" />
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
}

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
