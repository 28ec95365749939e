import { IonIcon } from '@ionic/react'
import { chevronForward, lockClosed, people } from 'ionicons/icons'
import { FieldRow } from '#/components/kit/FieldRow'
import { SectionHeader } from '#/components/kit/SectionHeader'
import type {
  FormFragment,
  FormResultFragment,
  TrackingAllocationFormResultsFragment,
} from '#/data/dashboard/documents'
import { compareFormsByTitle } from '#/forms/required/allocationForms'
import { useAllocationForm } from '#/forms/required/useAllocationForm'
import { t } from '#/foundation/texts/translator'

const compareFormResultsByStatus = (one: FormResultFragment, other: FormResultFragment) =>
  (one.status?.name ?? '').localeCompare(other.status?.name ?? '') ||
  compareFormsByTitle(one.form, other.form)

type WithForms = Omit<TrackingAllocationFormResultsFragment, '__typename'>

/** Everything that was or can be filled in for a shift: what there is already, what is still required, and the rest. */
export function AllocationFormsSection({ trackingAllocation }: { trackingAllocation: WithForms }) {
  const { trackingAllocationId: allocationId, requiredForms, nonRequiredForms } = trackingAllocation
  const required = requiredForms ?? []
  const others = nonRequiredForms ?? []
  const results = [
    ...(trackingAllocation.myFormResults ?? []),
    ...(trackingAllocation.collaborativeOrderFormResults ?? []),
  ]
  if (required.length + others.length + results.length === 0) return null

  const hasResult = ({ id }: FormFragment) => results.some(({ form }) => form?.id === id)
  const newForm = (form: FormFragment, isRequired: boolean) => (
    <FormCard key={form.id} form={form} allocationId={allocationId} isRequired={isRequired} />
  )
  return (
    <>
      <SectionHeader text={t('Forms')} />
      {results.sort(compareFormResultsByStatus).map((result) => (
        <FormResultCard key={result.id} result={result} allocationId={allocationId} />
      ))}
      {results.length > 0 && <div className="assignment-forms-gap" />}
      {required
        .filter((form) => !hasResult(form))
        .sort(compareFormsByTitle)
        .map((form) => newForm(form, true))}
      {[...others, ...required.filter(hasResult)]
        .sort(compareFormsByTitle)
        .map((form) => newForm(form, false))}
    </>
  )
}

interface FormCardProps {
  form: FormFragment
  /** The shift's database id. */
  allocationId: number
  isRequired: boolean
}

function FormCard({ form, allocationId, isRequired }: FormCardProps) {
  const { isAway, open } = useAllocationForm(form, allocationId)
  return (
    <FormRow
      form={form}
      caption={isRequired ? t('Required') : t('StartNew')}
      captionColor={isRequired ? 'var(--app-danger-text)' : undefined}
      onClick={isAway ? undefined : open}
    />
  )
}

function FormResultCard({ result, allocationId }: { result: FormResultFragment; allocationId: number }) {
  const { form, createdBy } = result
  const { status, isAway, lockedBy, open } = useAllocationForm(form, allocationId, result)
  const isBegun = status === 'Pending Submission'
  return (
    <FormRow
      form={form}
      caption={isBegun ? t('PendingSubmission') : t('Submitted')}
      captionColor={isBegun ? 'var(--app-warning-text)' : undefined}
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
  /** A colour of CSS. */
  captionColor?: string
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
    <div className="caption assignment-caption" style={{ color: captionColor }}>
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
