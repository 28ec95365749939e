import { LegacyAnalytics } from '#/state/analytics/LegacyAnalytics'
import type { EventProperties } from '#/state/analytics/QuorvaneAnalytics'

export const trackMyProfile = (action: string, label: string, properties?: EventProperties) =>
  LegacyAnalytics.track('My Profile', action, label, properties)
