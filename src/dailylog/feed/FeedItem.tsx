/*
 * Draws one entry of a day's feed in two stages: a skeleton until the entry is near the visible
 * part, then the full card under a heading with site and times. The feed gives only type and id;
 * TimesheetItem or AllocationItem reads the full record from the device by that id. Both share
 * FeedItemFrame and add the cards of the shift's forms below their own.
 */
import { memo, type ReactNode, useRef } from 'react'
import {
  type AllocationCardFragment,
  fragments,
  type TimesheetCardFragment,
} from '#/data/dashboard/documents'
import { useKnownRecord } from '#/data/dashboard/useKnownRecord'
import { useOffline, useTurn, useTurnWhenNear } from '#/foundation/hooks'
import { t } from '#/foundation/texts/translator'
import { formatIsoTime, formatTimeRange } from '#/util/dates'
import { RunningTimesheetCard } from '../RunningTimesheetCard'
import { TrackingAllocationCard } from '../TrackingAllocationCard'
import { AllocationFormCards } from './AllocationFormCards'
import { FeedItemSkeleton } from './FeedItemSkeleton'

interface FeedItemProps {
  /**
   * Decides which record the id is looked up as, and so which of the two items is drawn.
   */
  __typename: 'Timesheet' | 'TrackingAllocation'
  id: string
  /** The day under which it stands, "YYYY-MM-DD". */
  date: string
}

/** A shift or a timesheet of a day, with the forms that belong to it. */
export const FeedItem = memo(function FeedItem({ __typename: type, ...item }: FeedItemProps) {
  const place = useRef<HTMLDivElement>(null)
  // The ref sits on the skeleton, since that is the element whose distance counts; once the item
  // is drawn it is no longer needed.
  if (!useTurnWhenNear(place, '.daily-log')) return <FeedItemSkeleton ref={place} />
  return type === 'Timesheet' ? <TimesheetItem {...item} /> : <AllocationItem {...item} />
})

type ItemProps = Omit<FeedItemProps, '__typename'>

function TimesheetItem({ id }: ItemProps) {
  const timesheet = useKnownRecord('Timesheet', id, fragments.timesheetCard, 'timesheetCard')
  // To add up its hours takes as long as to draw it.
  const isDrawn = useTurn(true)
  // Checked before the turn: a record that the device doesn't have leaves nothing behind, not even
  // a skeleton.
  if (!timesheet) return null
  if (!isDrawn) return <FeedItemSkeleton />
  return (
    <FeedItemFrame site={timesheet.site} times={feedItemTimeText(timesheet)}>
      <RunningTimesheetCard timesheet={timesheet} />
      {timesheet.trackingAllocation && (
        <AllocationFormCards trackingAllocation={timesheet.trackingAllocation} />
      )}
    </FeedItemFrame>
  )
}

/** As the clock on site showed it. */
function feedItemTimeText(item: TimesheetCardFragment | AllocationCardFragment): string | null {
  if (item.__typename === 'TrackingAllocation')
    return item.shift && formatTimeRange(item.shift.startAt, item.shift.endAt)
  // A started timesheet shows its start and the text for being in progress, even if it has an end.
  // Otherwise both ends are needed: with a start but no end there is no time text at all.
  const { startAt, endAt, statusV2 } = item
  if (startAt && statusV2 === 'STARTED') return `${formatIsoTime(startAt)} - ${t('InProgress')}`
  return startAt && endAt && formatTimeRange(startAt, endAt)
}

/**
 * Only a shift makes use of the date of the day; a timesheet gets it too but leaves it aside.
 */
function AllocationItem({ id, date }: ItemProps) {
  const { offline } = useOffline()
  const allocation = useKnownRecord('TrackingAllocation', id, fragments.allocationCard, 'allocationCard')
  if (!allocation) return null
  return (
    <FeedItemFrame site={allocation.site} times={feedItemTimeText(allocation)}>
      <TrackingAllocationCard trackingAllocation={allocation} date={date} offline={offline} />
      <AllocationFormCards trackingAllocation={allocation} />
    </FeedItemFrame>
  )
}

interface FeedItemFrameProps {
  /**
   * A missing site, or one without a name, leaves the heading empty while the times still stand
   * beside it.
   */
  site: { name: string | null } | null
  times: string | null
  children: ReactNode
}

const FeedItemFrame = ({ site, times, children }: FeedItemFrameProps) => (
  <div className="feed-item">
    <div className="feed-item-heading">
      <div className="headline-4">{site?.name}</div>
      <div className="body-3">{times}</div>
    </div>
    {children}
  </div>
)
