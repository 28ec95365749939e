import { memo } from 'react'
import type { DailyLogFragment } from '#/data/dashboard/documents'
import { useOffline } from '#/foundation/hooks'
import { t } from '#/foundation/texts/translator'
import { formatIsoTime, formatTimeRange } from '#/util/dates'
import { RunningTimesheetCard } from '../RunningTimesheetCard'
import { TrackingAllocationCard } from '../TrackingAllocationCard'
import { AllocationFormCards } from './AllocationFormCards'

type Item = NonNullable<DailyLogFragment['feed']>[number]

/** From when to when, as the clock on site showed it. */
export function feedItemTimeText(item: Item): string | null {
  if (item.__typename === 'TrackingAllocation')
    return item.shift && formatTimeRange(item.shift.startAt, item.shift.endAt)
  const { startAt, endAt, statusV2 } = item
  if (startAt && statusV2 === 'STARTED') return `${formatIsoTime(startAt)} - ${t('InProgress')}`
  return startAt && endAt && formatTimeRange(startAt, endAt)
}

/** A shift or a timesheet, with the forms that belong to it. */
export const FeedItem = memo(function FeedItem({ item, date }: { item: Item; date: string }) {
  const { offline } = useOffline()
  const isTimesheet = item.__typename === 'Timesheet'
  const allocation = isTimesheet ? item.trackingAllocation : item
  return (
    <div className="feed-item">
      <div className="feed-item-heading">
        <div className="headline-4">{item.site?.name}</div>
        <div className="body-3">{feedItemTimeText(item)}</div>
      </div>
      {isTimesheet ? (
        <RunningTimesheetCard timesheet={item} />
      ) : (
        <TrackingAllocationCard trackingAllocation={item} date={date} offline={offline} />
      )}
      {allocation && <AllocationFormCards trackingAllocation={allocation} />}
    </div>
  )
})
