import { IonIcon } from '@ionic/react'
import { chevronForward, lockClosed, people } from 'ionicons/icons'
import { FieldRow } from '#/components/kit/FieldRow'
import { SectionHeader } from '#/components/kit/SectionHeader'
import type {
  FormFragment,
  FormResultFragment,
  TrackingAllocationFormResultsFragment,
} from '#/data/dashboard/documents'
import {
  getAllocationFormRoute,
  isFormResultInProgress,
  isFormResultLockedByOtherUser,
  type AllocationFormStatus,
} from '#/forms/required/allocationForms'
import { useOffline } from '#/foundation/hooks'
import { t } from '#/foundation/texts/translator'
import { FormProgressStore } from '#/offline/progressStores'
import { getQueuedFormOperation } from '#/offline/queue/lookups'
import { RouteStore } from '#/state/navigation/RouteStore'

const byTitle = (one: FormFragment, other: FormFragment) => (one.title ?? '').localeCompare(other.title ?? '')

const byStatus = (one: FormResultFragment, other: FormResultFragment) =>
  (one.status?.name ?? '').localeCompare(other.status?.name ?? '') ||
  (one.form?.title ?? '').localeCompare(other.form?.title ?? '')

type WithForms = Omit<TrackingAllocationFormResultsFragment, '__typename'>

/** Everything that was or can be filled in for a shift: what there is already, what is still required, and the rest. */
export function AllocationFormsSection({ trackingAllocation }: { trackingAllocation: WithForms }) {
  const { trackingAllocationId, requiredForms, nonRequiredForms } = trackingAllocation
  const required = requiredForms ?? []
  const others = nonRequiredForms ?? []
  const results = [
    ...(trackingAllocation.myFormResults ?? []),
    ...(trackingAllocation.collaborativeOrderFormResults ?? []),
  ]
  if (required.length + others.length + results.length === 0) return null

  const hasResult = ({ id }: FormFragment) => results.some(({ form }) => form?.id === id)
  const open = (form: FormFragment, status: AllocationFormStatus, resultId?: number) => {
    const { route, params } = getAllocationFormRoute({
      formId: form.formId,
      resultId,
      status,
      trackingAllocationDbId: trackingAllocationId,
    })
    RouteStore.push(route, params)
  }
  const newForm = (form: FormFragment, isRequired: boolean) => (
    <FormCard key={form.id} form={form} isRequired={isRequired} onClick={() => open(form, 'Required')} />
  )
  return (
    <>
      <SectionHeader text={t('Forms')} />
      {results.sort(byStatus).map((result) => (
        <FormResultCard
          key={result.id}
          result={result}
          onOpen={(status) => result.form && open(result.form, status, result.formResultDbId)}
        />
      ))}
      {results.length > 0 && <div className="assignment-forms-gap" />}
      {required
        .filter((form) => !hasResult(form))
        .sort(byTitle)
        .map((form) => newForm(form, true))}
      {[...others, ...required.filter(hasResult)].sort(byTitle).map((form) => newForm(form, false))}
    </>
  )
}

interface FormCardProps {
  form: FormFragment
  isRequired: boolean
  onClick: () => void
}

function FormCard({ form, isRequired, onClick }: FormCardProps) {
  const { offline } = useOffline()
  return (
    <FormRow
      form={form}
      caption={isRequired ? t('Required') : t('StartNew')}
      captionColor={isRequired ? 'danger-shade' : 'dark'}
      onClick={offline && form.collaborative ? undefined : onClick}
    />
  )
}

interface FormResultCardProps {
  result: FormResultFragment
  onOpen: (status: AllocationFormStatus) => void
}

function FormResultCard({ result, onOpen }: FormResultCardProps) {
  const { offline } = useOffline()
  const { form, lock, createdBy } = result
  const isBegun = isFormResultInProgress(result)
  // What others take part in, and what was begun elsewhere, is at the server only.
  const isAway =
    offline && (!!form?.collaborative || (isBegun && !FormProgressStore.get(String(result.formResultDbId))))
  const lockedBy = isFormResultLockedByOtherUser(lock) ? lock?.lockedBy?.fullName : null

  const open = () => {
    const failed = getQueuedFormOperation(result.id)
    if (failed?.failedPayload)
      RouteStore.push('/form/failed/:dead_letter_queue_id', { dead_letter_queue_id: failed.queueId })
    else onOpen(isBegun ? 'Pending Submission' : 'Submitted')
  }
  return (
    <FormRow
      form={form}
      caption={isBegun ? t('PendingSubmission') : t('Submitted')}
      captionColor={isBegun ? 'warning-shade' : 'dark'}
      isLocked={!!lockedBy}
      lines={[
        form?.collaborative && lockedBy && t('dailyLog.form.lockedBy', lockedBy),
        form?.collaborative && `${t('CreatedBy')}: ${createdBy?.fullName ?? ''}`,
        isAway && t('dailyLog.form.offline'),
      ]}
      onClick={isAway ? undefined : open}
    />
  )
}

interface FormRowProps {
  form: FormFragment | null
  caption: string
  /** A colour name of the kit. */
  captionColor: string
  lines?: readonly (string | false | null | undefined)[]
  isLocked?: boolean
  /** Without it the form can't be had now. */
  onClick?: () => void
}

const FormRow = ({ form, caption, captionColor, lines = [], isLocked, onClick }: FormRowProps) => (
  <FieldRow
    singleItem
    className={`assignment-card ${onClick ? '' : 'assignment-away'}`}
    onClick={onClick}
    end={
      <>
        {isLocked && <IonIcon icon={lockClosed} size="small" />}
        {form?.collaborative && <IonIcon icon={people} size="small" />}
        {onClick && <IonIcon icon={chevronForward} color="secondary" className="field-row-chevron" />}
      </>
    }
  >
    <div className="caption assignment-caption" style={{ color: `var(--ion-color-${captionColor})` }}>
      {caption}
    </div>
    <div className="body-1">{form?.title}</div>
    {lines.map(
      (line) =>
        line && (
          <div key={line} className="caption">
            {line}
          </div>
        ),
    )}
  </FieldRow>
)
