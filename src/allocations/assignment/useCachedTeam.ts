import { useQuery } from '@apollo/client/react'
import { getTrackingAllocationById, type TeamFragment } from '#/data/dashboard/documents'

/** The crew of a shift, as its page has fetched it. */
export const useCachedTeam = (id: string): TeamFragment | null | undefined =>
  useQuery(getTrackingAllocationById, { variables: { id }, fetchPolicy: 'cache-only' }).data
    ?.trackingAllocation?.team
