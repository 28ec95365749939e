import type { RouteProps } from '#/state/navigation/matchRoute'
import { ComplianceList } from './ComplianceList'

export const InductionList = ({ match }: RouteProps<'/profile/compliance/induction'>) => (
  <ComplianceList type="induction" location={match.url} />
)
