export const listPageSize = 25
/** Placeholder rows while a list loads. */
export const listSkeletonRows = 7
/** How near the end of a list the next page is asked for. */
export const infiniteScrollThreshold = '200px'
