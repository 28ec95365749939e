import { useReactiveVar } from '@apollo/client/react'
import { addCircleOutline, alertCircle, checkmarkCircle, documentTextOutline, people } from 'ionicons/icons'
import { observer } from 'mobx-react-lite'
import type { FormFragment, FormResultFragment } from '#/data/dashboard/documents'
import { isFormResultLockedByOtherUser, type AllocationFormStatus } from '#/forms/required/allocationForms'
import { useOffline } from '#/foundation/hooks'
import { offlineIndicatorIcon } from '#/foundation/icons'
import { t } from '#/foundation/texts/translator'
import { FormProgressStore } from '#/offline/progressStores'
import { findFormOperationService, queuedChanges } from '#/offline/queue/lookups'
import { queueVersion } from '#/offline/queue/queueVersion'
import { stateOf } from '#/offline/queue/running'
import { RouteStore } from '#/state/navigation/RouteStore'
import { DayRow } from '../DayRow'

interface FormRowProps {
  form: FormFragment | null
  status: AllocationFormStatus
  result?: FormResultFragment
  onOpen: () => void
}

const looks: Record<AllocationFormStatus, { icon: string; iconColor?: string; line?: string }> = {
  Required: { icon: addCircleOutline },
  'Pending Submission': { icon: alertCircle, iconColor: 'warning', line: 'PendingSubmission' },
  Submitted: { icon: checkmarkCircle, iconColor: 'success', line: 'Submitted' },
}

/** The change of a result that the server has refused. */
function useFailedChange(id: number | undefined): string | undefined {
  useReactiveVar(queueVersion)
  const change = id === undefined ? undefined : findFormOperationService(queuedChanges(), id)
  return change && stateOf(change) === 'failed' ? change.getSnapshot().context.queueId : undefined
}

/** A form of a shift, or what was made of it. */
export const FormRow = observer(function FormRow({ form, status, result, onOpen }: FormRowProps) {
  const { offline } = useOffline()
  const failed = useFailedChange(result?.formResultDbId)
  const hasFailed = !offline && !!failed
  // What others take part in, and what was begun elsewhere, is at the server only.
  const isAway =
    offline &&
    (!!form?.collaborative ||
      (status === 'Pending Submission' && !FormProgressStore.get(String(result?.formResultDbId))))
  const { line, ...look } = looks[status]
  const holder = result && isFormResultLockedByOtherUser(result.lock) && result.lock?.lockedBy?.fullName
  const lines = [
    holder ? t('dailyLog.form.currentlyEdited', holder) : line && t(line),
    isAway && t('NotAvailableOffline'),
  ].filter((one) => typeof one === 'string')
  const repair = () =>
    RouteStore.push('/form/failed/:dead_letter_queue_id', { dead_letter_queue_id: failed! })
  return (
    <DayRow
      data-testid="formListItem"
      {...look}
      {...(hasFailed && { icon: alertCircle, iconColor: 'danger' })}
      {...(isAway && { icon: offlineIndicatorIcon, iconColor: 'secondary' })}
      title={form?.title ?? t('Form')}
      lines={lines}
      error={hasFailed ? t('shifts.error') : undefined}
      mark={form?.collaborative ? people : undefined}
      iconEnd={documentTextOutline}
      onClick={isAway ? undefined : hasFailed ? repair : onOpen}
    />
  )
})
