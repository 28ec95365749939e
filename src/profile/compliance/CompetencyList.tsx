import type { RouteProps } from '#/state/navigation/matchRoute'
import { ComplianceList } from './ComplianceList'

export const CompetencyList = ({ match }: RouteProps<'/profile/compliance/competency'>) => (
  <ComplianceList type="competency" location={match.url} />
)
