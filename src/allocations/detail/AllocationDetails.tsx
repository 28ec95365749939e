import { useLayoutEffect, useState } from 'react'
import { FeatureFlags } from '#/state/flags/featureFlags'
import type { RouteProps } from '#/state/navigation/matchRoute'
import { RouteStore } from '#/state/navigation/RouteStore'
import { encodeGlobalId } from '#/util/globalId'
import { LegacyAllocationDetail } from './LegacyAllocationDetail'

/** A shift by its database id, in the design that the tenant has. */
export function AllocationDetails({ match }: RouteProps<'/allocation/:id'>) {
  const { id } = match.params
  const [isNewer] = useState(() => FeatureFlags.appEnableDailyLog.isEnabled())
  // Before anything is painted: nobody shall see a page that only leads on.
  useLayoutEffect(() => {
    if (isNewer) RouteStore.replace('/allocations-two/:id', { id: encodeGlobalId('TrackingAllocation', id)! })
  }, [isNewer, id])
  return isNewer ? null : <LegacyAllocationDetail allocationId={id} location={match.url} />
}
