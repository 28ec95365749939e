import { getRecommendedActivityIds } from '#/components/kit/recommendedActivities'
import type { MyDayAllocationFragment } from '#/data/dashboard/documents'

/** What is most likely worked on an order: what was done last, then the order's activities, then the project's. */
export function recommendedFor(
  order: MyDayAllocationFragment['order'] | undefined,
  project: { id: string } | null | undefined,
): string[] {
  const ofOrder = order?.orderActivities?.edges.flatMap(({ node }) => node?.activity?.id ?? [])
  return getRecommendedActivityIds(ofOrder, project?.id)
}
