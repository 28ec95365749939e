export const listPageSize = 25
/** Placeholder rows while a list loads. */
export const listSkeletonRows = 7
/** How near the end of a list the next page is asked for. */
export const infiniteScrollThreshold = '200px'

/** A list that is read page by page, whichever API it comes from. */
export interface PagedList<Row> {
  nodes: readonly Row[]
  /** The first page is on its way, and nothing can be shown yet. */
  isLoading: boolean
  /** The first page could not be had. */
  hasFailed: boolean
  hasMore: boolean
  loadMore: () => Promise<void>
}
