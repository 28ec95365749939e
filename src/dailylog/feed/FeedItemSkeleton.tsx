import type { Ref } from 'react'

/** Stands in for a shift or a timesheet. Plain boxes: there may be dozens. */
export const FeedItemSkeleton = ({ ref }: { ref?: Ref<HTMLDivElement> }) => (
  <div ref={ref} className="feed-item" aria-busy="true">
    <div className="feed-item-skeleton" />
  </div>
)
