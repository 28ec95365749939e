import { IonSpinner } from '@ionic/react'
import { useState } from 'react'
import { FailedList } from '#/components/classic/lists/FailedList'
import { useRecord } from '#/data/queryapi/fetching/useRecord'
import type { RouteProps } from '#/state/navigation/matchRoute'
import { RouteStore } from '#/state/navigation/RouteStore'
import { FormPage } from '#/components/classic/FormPage'
import { ComplianceForm } from './ComplianceForm'
import { complianceKinds, isComplianceType } from './complianceKinds'

/** A new document for a competency or induction that the worker holds. */
export function UpdateCompliance({ match }: RouteProps<'/profile/update/:type/:id'>) {
  const { id } = match.params
  const type = isComplianceType(match.params.type) ? match.params.type : 'competency'
  const [tries, setTries] = useState(0)
  const record = useRecord(complianceKinds[type].getHeld, id, tries)
  const held = record?.type

  if (held)
    return (
      <ComplianceForm complianceType={type} title={held.name} compliance={held} draftName={`${type}/${id}`} />
    )
  return (
    <FormPage title="loading" onBack={() => RouteStore.popModal()}>
      {record === undefined ? (
        <IonSpinner name="crescent" color="primary" />
      ) : (
        <FailedList onRetry={() => setTries(tries + 1)} />
      )}
    </FormPage>
  )
}
