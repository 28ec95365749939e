import { LegacyAnalytics } from '#/state/analytics/LegacyAnalytics'
import type { EventProperties } from '#/state/analytics/QuorvaneAnalytics'

export const trackAllocationEvent = (view: string, action: string, properties?: EventProperties): void =>
  LegacyAnalytics.track('Allocations', view, action, properties)
