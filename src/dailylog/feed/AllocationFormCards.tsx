/*
 * Draws one card for each form of a shift, first those that still lack a result and then those
 * that have one. The worker's own results and those of the collaborative order are merged before
 * the forms are matched against them. Each card gets its status, its lock and its click handler
 * from useAllocationForm, and the cards wait for a later turn than the card above them.
 */
import { IonIcon } from '@ionic/react'
import { lockClosed, people } from 'ionicons/icons'
import { Chip } from '#/components/kit/Chip'
import { classNames } from '#/components/kit/classNames'
import type {
  FormFragment,
  FormResultFragment,
  TrackingAllocationFormResultsFragment,
} from '#/data/dashboard/documents'
import {
  type AllocationFormStatus,
  getAllocationFormResults,
  getRequiredFormsWithoutResult,
} from '#/forms/required/allocationForms'
import { useAllocationForm } from '#/forms/required/useAllocationForm'
import { useTurn } from '#/foundation/hooks'
import { t } from '#/foundation/texts/translator'
import './AllocationFormCards.css'

/**
 * Both a tracking allocation and the one inside a timesheet fit this type, since it asks only for
 * the fields that are read here.
 */
type WithForms = Omit<TrackingAllocationFormResultsFragment, '__typename' | 'nonRequiredForms'>

/** The forms that a shift requires, and how far the worker is with each. */
export function AllocationFormCards({ trackingAllocation }: { trackingAllocation: WithForms }) {
  const { trackingAllocationId, requiredForms, myFormResults, collaborativeOrderFormResults } =
    trackingAllocation
  // Either list may be null; an empty one takes its place, so a shift without forms draws no
  // cards.
  const forms = requiredForms ?? []
  const results = [...(myFormResults ?? []), ...(collaborativeOrderFormResults ?? [])]
  // With the card above them they would be too much for one frame.
  if (!useTurn()) return null

  return (
    <>
      {getRequiredFormsWithoutResult(forms, results).map((form) => (
        <AllocationFormCard key={form.id} form={form} allocationId={trackingAllocationId} />
      ))}
      {getAllocationFormResults(forms, results).map((result) => (
        <AllocationFormCard
          key={result.id}
          form={result.form}
          allocationId={trackingAllocationId}
          result={result}
        />
      ))}
    </>
  )
}

/**
 * Record demands a class for each status, so a new status doesn't compile until it has one. The
 * status itself also serves as the key of the chip's text.
 */
const chips: Record<AllocationFormStatus, string> = {
  Required: 'allocation-form-status-required',
  'Pending Submission': 'allocation-form-status-pending-submission',
  Submitted: 'allocation-form-status-submitted',
}

interface AllocationFormCardProps {
  /**
   * Null when a result comes without its form: the card is still drawn, but with no title and no
   * collaborative mark.
   */
  form: FormFragment | null
  /** The shift's database id. */
  allocationId: number
  /**
   * Left out for a required form that has no result yet.
   */
  result?: FormResultFragment
}

function AllocationFormCard({ form, allocationId, result }: AllocationFormCardProps) {
  // While isAway holds, the button is disabled and the offline caption below it says why.
  const { status, isAway, lockedBy, open } = useAllocationForm(form, allocationId, result)
  return (
    <>
      <button
        type="button"
        disabled={isAway}
        className={classNames('timesheet-card', status === 'Pending Submission' && 'highlight')}
        onClick={open}
      >
        <div className="timesheet-card-header">
          <div className="headline-4">{t('Form')}</div>
          <div className="allocation-form-marks">
            {form?.collaborative && <IonIcon icon={people} />}
            {lockedBy && <IonIcon icon={lockClosed} />}
            <Chip className={chips[status]}>{t(status)}</Chip>
          </div>
        </div>
        <div className="timesheet-card-body body-1">{form?.title}</div>
      </button>
      {isAway && <div className="caption allocation-form-away">{t('dailyLog.form.offline')}</div>}
    </>
  )
}
