/*
 * Turns the payload of a written form result into a record with the fields that cached results
 * have. `findListed` tells whether a shift lists the result already, and its answer can be handed
 * to the builder as `listed`. The builder keeps that entry's cache id, and works out status,
 * editor and earlier authors from the action. Nothing is stored here: the record is only returned.
 */
import type {
  FormFragment,
  FormResultFragment,
  TrackingAllocationFormResultsFragment,
} from '#/data/dashboard/documents'
import type { FormResultCacheAction } from '#/data/formResultMirror'
import type { FormResultPayload } from '#/data/queryapi/writes/payloads'
import { AppStore } from '#/state/stores/AppStore'
import { makeFormattedDate } from '#/util/dates'
import { nextMillisId } from '#/util/ids'
import { makeLocalOnlyId } from '#/util/localIds'
import { IN_PROGRESS_STATUS, SUBMITTED_STATUS } from '../required/allocationForms'

type Person = { id?: number; full_name?: string } | null | undefined
type Worker = NonNullable<FormResultFragment['createdBy']>

/** Each copy is a record of its own: a shared one would change with any of the results. */
const worker = (person: Person): Worker | null =>
  person?.id
    ? {
        __typename: 'WorkerV2',
        id: `${nextMillisId()}_worker`,
        workerId: Number(person.id),
        fullName: person.full_name ?? null,
      }
    : null

/**
 * Read at each call, so it follows the user of the moment. Without a user the id is NaN, which is
 * falsy, and `worker` makes null of it.
 */
const me = (): Person => ({
  id: Number(AppStore.user?.user_id),
  full_name: AppStore.user?.fullName ?? undefined,
})

/** The entry that stands for a result already. */
export const findListed = (
  allocation: TrackingAllocationFormResultsFragment,
  id: unknown,
): FormResultFragment | undefined =>
  [...(allocation.myFormResults ?? []), ...(allocation.collaborativeOrderFormResults ?? [])].find(
    ({ formResultDbId }) => String(formResultDbId) === String(id),
  )

/** A result that was just written, as the cards of the day read it. */
export function buildCachedFormResult(
  action: FormResultCacheAction,
  form: FormFragment,
  formResult: FormResultPayload,
  listed: FormResultFragment | null | undefined,
): FormResultFragment {
  // The default stands in for undefined only: a `created_by` of null stays null, and so does
  // `createdBy`.
  const { id, created_by = me(), created_time, past_versions } = formResult
  const isSubmitted = action === 'submitFormResult' || action === 'editSubmittedFormResult'
  const isFirst = action === 'createFirstFormResult'
  const now = makeFormattedDate().as('apiPost')
  // A later write to a listed result counts its creator as the author of an earlier version.
  // Creator 12 with one past version by 11 gives [12, 11]; the first write leaves just [11].
  const authors: Person[] = [
    ...(isFirst || !listed ? [] : [created_by]),
    ...(past_versions ?? []).map((version) => version.created_by),
  ]
  // Keeping the listed id makes the record replace that cache entry instead of standing beside it.
  return {
    __typename: 'FormResult',
    id: listed?.id ?? makeLocalOnlyId(Number(id)),
    formResultDbId: Number(id),
    form,
    createdAt: created_time ?? now,
    createdBy: worker(created_by),
    modifiedAt: isFirst ? null : now,
    modifiedBy: isFirst ? null : worker(me()),
    status: {
      __typename: 'FormResultStatus',
      id: `${nextMillisId()}_status`,
      name: isSubmitted ? SUBMITTED_STATUS : IN_PROGRESS_STATUS,
      label: null,
    },
    pastVersions: authors.map((author) => ({ __typename: 'FormResultVersion', createdBy: worker(author) })),
    // The one who has just written it holds it.
    lock: null,
  }
}
