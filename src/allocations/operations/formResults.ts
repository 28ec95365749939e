import type { FormResult, LegacyAllocation } from '#/data/queryapi/records'
import { OfflineStore } from '#/offline/OfflineStore'
import { isMe } from '#/state/isMe'

/** The user has made it, or had a hand in it. The device keeps no others. */
export function isOwnFormResult({ created_by, modified_by, past_versions }: FormResult): boolean {
  if (OfflineStore.isOffline) return true
  if (!past_versions?.length) return isMe(created_by)
  return isMe(modified_by) || past_versions.some((version) => isMe(version.created_by))
}

type ForTask = Pick<LegacyAllocation, 'order_task'>

export const isSameTaskFormResult = ({ order_task }: ForTask, { allocation }: FormResult): boolean =>
  OfflineStore.isOffline || allocation?.order_task?.id === order_task?.id

const changedAt = ({ past_versions, modified_time, created_time }: FormResult) =>
  Date.parse((past_versions?.length ? modified_time : created_time) ?? '') || 0

export const byOldestChange = (one: FormResult, other: FormResult): number =>
  changedAt(one) - changedAt(other)

/** Each with the user's own first, the newest before the older ones. */
export function splitFormResultsByTask(allocation: ForTask, formResults: readonly FormResult[]) {
  const newestFirst = [...formResults].sort((one, other) => byOldestChange(other, one))
  const ownFirst = (results: FormResult[]) => [
    ...results.filter(isOwnFormResult),
    ...results.filter((result) => !isOwnFormResult(result)),
  ]
  const isHere = (result: FormResult) => isSameTaskFormResult(allocation, result)
  return {
    myTaskForms: ownFirst(newestFirst.filter(isHere)),
    otherTasksForms: ownFirst(newestFirst.filter((result) => !isHere(result))),
  }
}
