import { AppStore } from '#/state/stores/AppStore'
import { getActivitiesWithUnitOfMeasure, getProjectActivities } from '#/data/dashboard/documents'
import { getRecentActivityIds } from '#/data/dashboard/recentActivityIds'

const toIds = (activities: readonly { id: string }[] | undefined) => activities?.map(({ id }) => id) ?? []

/** The activities of a project that are on the device. */
export function getProjectActivityIds(projectId: string): string[] {
  const data = AppStore.graphClient?.readQuery({ query: getProjectActivities, variables: { projectId } })
  return toIds(data?.projectActivities)
}

/** First what was used last, then the caller's ids, then the project's; each once. */
export function getRecommendedActivityIds(
  activityIds: readonly string[] = [],
  projectId?: string | null,
): string[] {
  const ofProject = projectId ? getProjectActivityIds(projectId) : []
  return [...new Set([...getRecentActivityIds(), ...activityIds, ...ofProject])]
}

/** The activities on the device whose progress is measured. */
export function getUnitOfMeasureActivityIds(): string[] {
  const data = AppStore.graphClient?.readQuery({ query: getActivitiesWithUnitOfMeasure })
  return toIds(data?.activitiesWithUnitOfMeasure)
}
