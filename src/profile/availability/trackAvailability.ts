import type { EventProperties } from '#/state/analytics/QuorvaneAnalytics'
import { trackMyProfile } from '../trackMyProfile'

export const trackAvailability = (label: string, properties?: EventProperties) =>
  trackMyProfile('Availability', label, properties)
