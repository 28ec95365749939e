import { unsentFormsOf } from '#/data/queryapi/offline/formResults'
import { getAllocationFormResultList, getFormResultList } from '#/data/queryapi/reads'
import type { FormResult, LegacyAllocation } from '#/data/queryapi/records'
import { PagedStore } from '#/data/queryapi/stores/PagedStore'
import { OfflineStore } from '#/offline/OfflineStore'
import { isoDatePart } from '#/util/dates'
import { byOldestChange, isOwnFormResult, isSameTaskFormResult } from './formResults'

type AllocationForm = NonNullable<LegacyAllocation['forms']>[number]

export interface UnfilledForm {
  form: AllocationForm
  /** What was begun of it. */
  formResult?: FormResult
}

/** The results of one task on one day; the same parameters find them again in `PagedStore`. */
export const ofTaskDate = ({ order_task, date }: LegacyAllocation) => ({
  order_task_date: { order_task_id: String(order_task.id), order_task_date: isoDatePart(date) },
})

/** The required forms of an allocation that wait for the worker. Null when that can't be had, of which they have read. */
export async function getUnfilledRequiredForms(allocation: LegacyAllocation): Promise<UnfilledForm[] | null> {
  const unsent = await unsentFormsOf(allocation.id)
  const required = (allocation.forms ?? []).filter(
    (form) => form.require_for_timesheets && !unsent.has(form.id),
  )
  if (required.length === 0) return []
  // One may have been filled in a moment ago.
  PagedStore.formResults.clearPagedKeys()
  const results = OfflineStore.isOffline
    ? await getFormResultList(ofTaskDate(allocation))
    : await getAllocationFormResultList({ allocationId: allocation.id })
  const ofTask = results?.filter((result) => isSameTaskFormResult(allocation, result))
  return ofTask ? required.flatMap((form) => unfilled(form, ofTask) ?? []) : null
}

function unfilled(form: AllocationForm, results: readonly FormResult[]): UnfilledForm | undefined {
  const its = results.filter((result) => result.form.id === form.id)
  // Who has written in a shared form has done their part of it.
  if (its.some((result) => isOwnFormResult(result) && (form.is_shareable || !result.in_progress)))
    return undefined
  const begun = its.filter((result) => result.in_progress && (form.is_shareable || isOwnFormResult(result)))
  return { form, formResult: begun.sort(byOldestChange)[0] }
}
