import { addCircleOutline, alertCircle, checkmarkCircle, documentTextOutline } from 'ionicons/icons'
import { observer } from 'mobx-react-lite'
import type { FormFragment, FormResultFragment } from '#/data/dashboard/documents'
import type { AllocationFormStatus } from '#/forms/required/allocationForms'
import { useAllocationForm } from '#/forms/required/useAllocationForm'
import { useOffline } from '#/foundation/hooks'
import { offlineIndicatorIcon } from '#/foundation/icons'
import { t } from '#/foundation/texts/translator'
import { DayRow } from '../DayRow'

interface FormRowProps {
  form: FormFragment | null
  /** The shift's database id. */
  allocationId: number
  result?: FormResultFragment
}

const looks: Record<AllocationFormStatus, { icon: string; iconColor?: string; line?: string }> = {
  Required: { icon: addCircleOutline },
  'Pending Submission': { icon: alertCircle, iconColor: 'warning', line: 'PendingSubmission' },
  Submitted: { icon: checkmarkCircle, iconColor: 'success', line: 'Submitted' },
}

/** A form of a shift, or what was made of it. */
export const FormRow = observer(function FormRow({ form, allocationId, result }: FormRowProps) {
  const { offline } = useOffline()
  const { status, isAway, lockedBy, open, ...state } = useAllocationForm(form, allocationId, result)
  const hasFailed = !offline && state.hasFailed
  const { line, ...look } = looks[status]
  const lines = [
    lockedBy ? t('dailyLog.form.currentlyEdited', lockedBy) : line && t(line),
    isAway && t('NotAvailableOffline'),
  ].filter((one) => typeof one === 'string')
  return (
    <DayRow
      data-testid="formListItem"
      {...look}
      {...(hasFailed && { icon: alertCircle, iconColor: 'danger' })}
      {...(isAway && { icon: offlineIndicatorIcon, iconColor: 'secondary' })}
      title={form?.title ?? t('Form')}
      lines={lines}
      error={hasFailed ? t('shifts.error') : undefined}
      isCollaborative={!!form?.collaborative}
      iconEnd={documentTextOutline}
      onClick={isAway ? undefined : open}
    />
  )
})
