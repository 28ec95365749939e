/** Stands in for a shift or a timesheet. Plain boxes: there may be dozens. */
export const FeedItemSkeleton = () => (
  <div className="feed-item" aria-busy="true">
    <div className="feed-item-skeleton" />
  </div>
)
