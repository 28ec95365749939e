import { getHashRoute } from '../navigation/hashPath'
import { AnalyticsTracker } from './AnalyticsTracker'

/** By the query API's status ids. */
const events = new Map<number, 'ConfirmAllocation' | 'DeclineAllocation'>([
  [2, 'ConfirmAllocation'],
  [3, 'DeclineAllocation'],
])

export function trackAllocationStatusChange(statusId: number, allocationId: string | number): void {
  const event = events.get(statusId)
  if (event) AnalyticsTracker.track(event, { allocationId, path: getHashRoute() })
}
