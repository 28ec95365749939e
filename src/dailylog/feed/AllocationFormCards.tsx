import { IonCard, IonChip, IonIcon } from '@ionic/react'
import { lockClosed, people } from 'ionicons/icons'
import { classNames } from '#/components/kit/classNames'
import type {
  FormFragment,
  FormResultFragment,
  TrackingAllocationFormResultsFragment,
} from '#/data/dashboard/documents'
import {
  type AllocationFormStatus,
  getAllocationFormResults,
  getAllocationFormRoute,
  getRequiredFormsWithoutResult,
  isFormResultInProgress,
  isFormResultLockedByOtherUser,
} from '#/forms/required/allocationForms'
import { useOffline } from '#/foundation/hooks'
import { t } from '#/foundation/texts/translator'
import { FormProgressStore } from '#/offline/progressStores'
import { getQueuedFormOperation } from '#/offline/queue/lookups'
import { RouteStore } from '#/state/navigation/RouteStore'
import './AllocationFormCards.css'

type WithForms = Omit<TrackingAllocationFormResultsFragment, '__typename' | 'nonRequiredForms'>

/** The forms that a shift requires, and how far the worker is with each. */
export function AllocationFormCards({ trackingAllocation }: { trackingAllocation: WithForms }) {
  const { requiredForms, myFormResults, collaborativeOrderFormResults } = trackingAllocation
  const forms = requiredForms ?? []
  const results = [...(myFormResults ?? []), ...(collaborativeOrderFormResults ?? [])]

  const open = (form: FormFragment | null, status: AllocationFormStatus, result?: FormResultFragment) => {
    const failed = result && getQueuedFormOperation(result.id)
    if (failed?.failedPayload)
      return RouteStore.push('/form/failed/:dead_letter_queue_id', { dead_letter_queue_id: failed.queueId })
    const { route, params } = getAllocationFormRoute({
      formId: form!.formId,
      resultId: result?.formResultDbId,
      status,
      trackingAllocationDbId: trackingAllocation.trackingAllocationId,
    })
    RouteStore.push(route, params)
  }
  return (
    <>
      {getRequiredFormsWithoutResult(forms, results).map((form) => (
        <AllocationFormCard
          key={form.id}
          form={form}
          status="Required"
          onClick={() => open(form, 'Required')}
        />
      ))}
      {getAllocationFormResults(forms, results).map((result) => {
        const status = isFormResultInProgress(result) ? 'Pending Submission' : 'Submitted'
        return (
          <AllocationFormCard
            key={result.id}
            form={result.form}
            status={status}
            result={result}
            onClick={() => open(result.form, status, result)}
          />
        )
      })}
    </>
  )
}

const chips: Record<AllocationFormStatus, string> = {
  Required: 'allocation-form-status-required',
  'Pending Submission': 'allocation-form-status-pending-submission',
  Submitted: 'allocation-form-status-submitted',
}

interface AllocationFormCardProps {
  form: FormFragment | null
  status: AllocationFormStatus
  result?: FormResultFragment
  onClick: () => void
}

function AllocationFormCard({ form, status, result, onClick }: AllocationFormCardProps) {
  const { offline } = useOffline()
  const isBegun = status === 'Pending Submission'
  // What others take part in, and what was begun elsewhere, is at the server only.
  const isAway =
    offline && (!!form?.collaborative || (isBegun && !FormProgressStore.get(String(result?.formResultDbId))))
  return (
    <>
      <IonCard
        button={!isAway}
        disabled={isAway}
        className={classNames('timesheet-card', isBegun && 'highlight')}
        onClick={onClick}
      >
        <div className="timesheet-card-header">
          <div className="headline-4">{t('Form')}</div>
          <div className="allocation-form-marks">
            {form?.collaborative && <IonIcon icon={people} />}
            {result && isFormResultLockedByOtherUser(result.lock) && <IonIcon icon={lockClosed} />}
            <IonChip className={chips[status]}>{t(status)}</IonChip>
          </div>
        </div>
        <div className="timesheet-card-body body-1">{form?.title}</div>
      </IonCard>
      {isAway && <div className="caption allocation-form-away">{t('dailyLog.form.offline')}</div>}
    </>
  )
}
