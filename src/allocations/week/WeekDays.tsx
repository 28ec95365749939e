import { DateTime } from 'luxon'
import { observer } from 'mobx-react-lite'
import { type CSSProperties, useRef } from 'react'
import { EmptyStateNotice } from '#/components/classic/EmptyStateNotice'
import { ListMessage } from '#/components/classic/lists/ListMessage'
import { getOfflineAllocationWindow } from '#/data/queryapi/offline/allocationWindow'
import type { LegacyAllocation } from '#/data/queryapi/records'
import { useTurnWhenNear } from '#/foundation/hooks'
import { t } from '#/foundation/texts/translator'
import { OfflineStore } from '#/offline/OfflineStore'
import { makeFormattedDate } from '#/util/dates'
import { groupAllocationsByWeekDay, type WeekDay } from './groupAllocationsByWeekDay'
import { WeekCard } from './WeekCard'

interface WeekDaysProps {
  allocations: readonly LegacyAllocation[]
  /** Any of the week. */
  date: string
  onAllocationChange: () => void
}

/** Without a connection nobody knows what else there is on a day that the device doesn't keep. */
function isKnown({ date }: WeekDay): boolean {
  if (!OfflineStore.isOffline) return true
  const { fromDate, toDate } = getOfflineAllocationWindow()
  const day = DateTime.fromISO(date)
  return day >= fromDate.startOf('day') && day <= toDate
}

/** The days of a week with their shifts. */
export const WeekDays = observer(function WeekDays({
  allocations,
  date: inWeek,
  onAllocationChange,
}: WeekDaysProps) {
  // The device's own list holds other weeks too.
  const days = groupAllocationsByWeekDay(allocations, inWeek)
  const areAllKnown = days.every(isKnown)
  const isEmpty = days.every(({ allocations: its }) => its.length === 0)
  if (isEmpty && areAllKnown) return <ListMessage>{t('allocations.noallocations.week')}</ListMessage>
  const shown = days.filter((day) => day.allocations.length > 0 || (!isEmpty && isKnown(day)))
  return (
    <>
      {!areAllKnown && <EmptyStateNotice icon="noInternet" primaryText={t('allocations.offline')} />}
      {shown.map((day) => (
        <Day key={day.date} {...{ day, onAllocationChange }} />
      ))}
    </>
  )
})

function Day({
  day: { date, allocations },
  onAllocationChange,
}: Pick<WeekDaysProps, 'onAllocationChange'> & { day: WeekDay }) {
  const place = useRef<HTMLDivElement>(null)
  const isDrawn = useTurnWhenNear(place, '#scroll-area')
  return (
    <section
      id={date}
      className="card-group no-margin"
      style={{ '--cards': allocations.length } as CSSProperties}
    >
      <h2 className="card-group-title">{makeFormattedDate(date).as('longStringDate')}</h2>
      {isDrawn ? (
        allocations.map((allocation) => (
          <WeekCard key={allocation.id} {...{ allocation, onAllocationChange }} />
        ))
      ) : (
        <div ref={place} className="week-day-place" aria-busy={allocations.length > 0} />
      )}
      {allocations.length === 0 && <ListMessage>{t('allocations.noallocations.day')}</ListMessage>}
    </section>
  )
}
