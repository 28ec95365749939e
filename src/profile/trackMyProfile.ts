import { LegacyAnalytics } from '#/app/analytics/LegacyAnalytics'
import type { EventProperties } from '#/app/analytics/QuorvaneAnalytics'

export const trackMyProfile = (action: string, label: string, properties?: EventProperties) =>
  LegacyAnalytics.track('My Profile', action, label, properties)
