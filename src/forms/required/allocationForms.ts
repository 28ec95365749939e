import { DateTime } from 'luxon'
import type { FormFragment, FormResultFragment } from '#/data/dashboard/documents'
import { OfflineStore } from '#/offline/OfflineStore'
import { FormProgressStore } from '#/offline/progressStores'
import type { RoutePattern } from '#/state/navigation/routes'
import { isMe } from '#/state/isMe'
import { serverNow } from '#/util/serverTime'

/** How far the worker is with a form of a shift; also the keys of the texts that say so. */
export type AllocationFormStatus = 'Required' | 'Pending Submission' | 'Submitted'

/** A required form that the worker has still to fill in. */
export interface PendingRequiredForm {
  form: { id: number; title: string }
  /** What there is of it. */
  formResult: { id: number; in_progress: boolean } | null
  allocationId: number
}

/** The server's names for how far a result is. */
export const IN_PROGRESS_STATUS = 'quorvane-in-progress'
export const SUBMITTED_STATUS = 'SUBMITTED'

export const isFormResultInProgress = ({ status }: Pick<FormResultFragment, 'status'>): boolean =>
  status?.name === IN_PROGRESS_STATUS

/** Told in UTC, with an offset or without. */
const moment = (time: string) => DateTime.fromISO(time, { zone: 'utc' }).toMillis()

export const isFormResultLockedByOtherUser = (lock: FormResultFragment['lock']): boolean =>
  !!lock?.expireAt && !isMe(lock.lockedBy) && serverNow() < moment(lock.expireAt)

/** The worker has made it, or had a hand in it. */
export const isOwnFormResult = ({ createdBy, modifiedBy, pastVersions }: FormResultFragment): boolean =>
  [createdBy, modifiedBy, ...(pastVersions ?? []).map((version) => version.createdBy)].some(isMe)

const editedAt = ({ modifiedAt, createdAt }: FormResultFragment) =>
  Date.parse(modifiedAt ?? createdAt ?? '') || 0
const compareByNewestEdit = (a: FormResultFragment, b: FormResultFragment): number =>
  editedAt(b) - editedAt(a)

type Titled = Pick<FormFragment, 'title'> | null
export const compareFormsByTitle = (a: Titled, b: Titled): number =>
  (a?.title ?? '').localeCompare(b?.title ?? '')

/** What stands for a form: the worker's own finished result, or one that is being filled in. */
function resultsOf({ id }: FormFragment, formResults: readonly FormResultFragment[]) {
  const newestFirst = formResults.filter(({ form }) => form?.id === id).sort(compareByNewestEdit)
  const begun = newestFirst.filter(isFormResultInProgress)
  return {
    finished: newestFirst.find((result) => isOwnFormResult(result) && !isFormResultInProgress(result)),
    begun: begun[0],
    begunByMe: begun.find(isOwnFormResult),
  }
}

export const getRequiredFormsWithoutResult = (
  requiredForms: readonly FormFragment[],
  formResults: readonly FormResultFragment[],
): FormFragment[] =>
  requiredForms.filter((form) => {
    const { finished, begun } = resultsOf(form, formResults)
    return !finished && !begun
  })

/** One for each required form that has any. */
export const getAllocationFormResults = (
  requiredForms: readonly FormFragment[],
  formResults: readonly FormResultFragment[],
): FormResultFragment[] =>
  requiredForms.flatMap((form) => {
    const { finished, begun } = resultsOf(form, formResults)
    return finished ?? begun ?? []
  })

/** What the worker has still to fill in before a timesheet of the shift can be submitted. */
export const getPendingRequiredForms = (
  requiredForms: readonly FormFragment[],
  formResults: readonly FormResultFragment[],
  allocationId: number,
): PendingRequiredForm[] =>
  requiredForms.flatMap((form) => {
    const { finished, begun, begunByMe } = resultsOf(form, formResults)
    // Who has written in a shared form has done their part of it.
    if (finished || (form.collaborative && begunByMe)) return []
    const result = begunByMe ?? begun
    return {
      form: { id: form.formId, title: form.title ?? '' },
      formResult: result ? { id: result.formResultDbId, in_progress: true } : null,
      allocationId,
    }
  })

interface FormRoute {
  route: RoutePattern
  params: Record<string, string | number>
}

interface AllocationFormCard {
  formId: number
  resultId: number | null | undefined
  status: AllocationFormStatus
  trackingAllocationDbId: number
}

/** Where a form of a shift is filled in, gone on with or read. */
export function getAllocationFormRoute(card: AllocationFormCard): FormRoute {
  const { formId: id, resultId, status, trackingAllocationDbId } = card
  if (status === 'Submitted') return { route: '/formresult/:id/:type?', params: { id: resultId! } }
  const isBegun = status === 'Pending Submission'
  if (isBegun && !OfflineStore.isOffline)
    return { route: '/form/:id/inprogress/:form_result_id', params: { id, form_result_id: resultId! } }
  if (isBegun && FormProgressStore.get(String(resultId)))
    return { route: '/form/:id/saved/:saved_id', params: { id, saved_id: resultId! } }
  return { route: '/form/:id/allocation/:alloc_id', params: { id, alloc_id: trackingAllocationDbId } }
}
