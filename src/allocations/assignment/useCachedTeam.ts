import { getTrackingAllocationById, type TeamFragment } from '#/data/dashboard/documents'
import { useKnownAnswer } from '#/data/dashboard/useCachedQuery'

/** The crew of a shift, as its page has fetched it. */
export const useCachedTeam = (id: string): TeamFragment | null | undefined =>
  useKnownAnswer(getTrackingAllocationById, { id })?.trackingAllocation?.team
