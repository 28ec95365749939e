import { useReactiveVar } from '@apollo/client/react'
import type { FormFragment, FormResultFragment } from '#/data/dashboard/documents'
import { useOffline } from '#/foundation/hooks'
import { FormProgressStore } from '#/offline/progressStores'
import { queueVersion } from '#/offline/queue/queueVersion'
import { RouteStore } from '#/state/navigation/RouteStore'
import { repairOf } from '../results/repairOf'
import {
  getAllocationFormRoute,
  isFormResultInProgress,
  isFormResultLockedByOtherUser,
  type AllocationFormStatus,
} from './allocationForms'

interface AllocationForm {
  status: AllocationFormStatus
  /** It can't be had without a connection. */
  isAway: boolean
  /** Who else is at it now. */
  lockedBy: string | null
  /** The server has refused what was sent of it. */
  hasFailed: boolean
  open: () => void
}

export function openAllocationForm(
  form: FormFragment,
  trackingAllocationDbId: number,
  status: AllocationFormStatus = 'Required',
  resultId?: number,
): void {
  const { route, params } = getAllocationFormRoute({
    formId: form.formId,
    resultId,
    status,
    trackingAllocationDbId,
  })
  RouteStore.push(route, params)
}

/** What can be done with a form of a shift, or with what was made of it, whichever screen shows its card. */
export function useAllocationForm(
  form: FormFragment | null,
  trackingAllocationDbId: number,
  result?: FormResultFragment,
): AllocationForm {
  const { offline } = useOffline()
  useReactiveVar(queueVersion)
  const failed = result && repairOf(String(result.formResultDbId))?.queueId
  const isBegun = !!result && isFormResultInProgress(result)
  const status = !result ? 'Required' : isBegun ? 'Pending Submission' : 'Submitted'
  // What others take part in, and what was begun elsewhere, is at the server only.
  const isAtServer =
    !!form?.collaborative || (isBegun && !FormProgressStore.get(String(result.formResultDbId)))
  return {
    status,
    isAway: offline && !failed && isAtServer,
    lockedBy:
      (isFormResultLockedByOtherUser(result?.lock ?? null) && result?.lock?.lockedBy?.fullName) || null,
    hasFailed: !!failed,
    open() {
      if (failed) RouteStore.push('/form/failed/:dead_letter_queue_id', { dead_letter_queue_id: failed })
      else if (form) openAllocationForm(form, trackingAllocationDbId, status, result?.formResultDbId)
    },
  }
}
