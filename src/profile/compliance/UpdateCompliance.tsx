import { IonSpinner } from '@ionic/react'
import { useEffect, useState } from 'react'
import { FailedList } from '#/components/classic/lists/FailedList'
import type { Qualification } from '#/data/queryapi/records'
import type { RouteProps } from '#/state/navigation/matchRoute'
import { RouteStore } from '#/state/navigation/RouteStore'
import { FormPage } from '#/components/classic/FormPage'
import { ComplianceForm } from './ComplianceForm'
import { complianceKinds, isComplianceType } from './complianceKinds'

/** A new document for a competency or induction that the worker holds. */
export function UpdateCompliance({ match }: RouteProps<'/profile/update/:type/:id'>) {
  const { id } = match.params
  const type = isComplianceType(match.params.type) ? match.params.type : 'competency'
  const { getHeld } = complianceKinds[type]
  const [held, setHeld] = useState<Qualification>()
  const [hasFailed, setFailed] = useState(false)

  const take = (record: { type: Qualification | null } | null) => {
    if (record?.type) setHeld(record.type)
    setFailed(!record?.type)
  }
  useEffect(() => void getHeld(id).then(take), [getHeld, id])

  if (held)
    return (
      <ComplianceForm complianceType={type} title={held.name} compliance={held} draftName={`${type}/${id}`} />
    )
  return (
    <FormPage title="loading" onBack={() => RouteStore.popModal()}>
      {hasFailed ? (
        <FailedList onRetry={() => void getHeld(id).then(take)} />
      ) : (
        <IonSpinner name="crescent" color="primary" />
      )}
    </FormPage>
  )
}
