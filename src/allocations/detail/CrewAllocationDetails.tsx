import type { RouteProps } from '#/state/navigation/matchRoute'
import { LegacyAllocationDetail } from './LegacyAllocationDetail'

/** The shift of one of the crew, for their supervisor. */
export const CrewAllocationDetails = ({ match }: RouteProps<'/crewAllocation/:id'>) => (
  <LegacyAllocationDetail allocationId={match.params.id} location={match.url} isCrewAllocation />
)
