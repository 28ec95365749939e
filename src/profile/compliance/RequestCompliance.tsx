import { t } from '#/foundation/texts/translator'
import type { RouteProps } from '#/state/navigation/matchRoute'
import { ComplianceForm } from './ComplianceForm'
import { complianceKinds, isComplianceType } from './complianceKinds'

/** Asks the office for a competency or induction that the worker does not have yet. */
export function RequestCompliance({ match }: RouteProps<'/profile/request/:type'>) {
  const type = isComplianceType(match.params.type) ? match.params.type : 'competency'
  return (
    <ComplianceForm complianceType={type} title={t(complianceKinds[type].requestTitle)} draftName={type} />
  )
}
