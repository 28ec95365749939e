import { LegacyAnalytics } from '#/state/analytics/LegacyAnalytics'
import type { EventProperties } from '#/state/analytics/QuorvaneAnalytics'
import { SiteDiaryEditState } from '../models/SiteDiaryEditState'
import { SiteDiaryStore } from '../models/SiteDiaryStore'

/** An event with the diary that is open. */
export function trackSiteDiaryEvent(view: string, action: string, properties?: EventProperties): void {
  const { date, order, project } = SiteDiaryStore.siteDiarySummary
  LegacyAnalytics.track('SiteDiary', view, action, {
    date: date?.toISODate(),
    order_id: order?.id,
    project_id: project?.id,
    is_editing: SiteDiaryEditState.isEditingSiteDiary,
    ...properties,
  })
}
