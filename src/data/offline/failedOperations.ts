/*
 * Decides what happens to a queued operation that failed: the worker either opens it for
 * correction or gives its record up. Both functions look up the family of the action in
 * `operationKinds` and branch on it. Correction only navigates, with the queue id in the route;
 * giving up removes the local copies and leaves the queue entry itself alone.
 */
import { LegacyAnalytics } from '#/app/analytics/LegacyAnalytics'
import { RouteStore } from '#/app/navigation/RouteStore'
import { AppStore } from '#/app/stores/AppStore'
import { DataStore } from '#/app/stores/DataStore'
import { makeLocalOnlyId } from '#/app/util/localIds'
import { updateOfflineList } from '#/offline/lists/updateOfflineList'
import { DocketProgressStore, FormProgressStore } from '#/offline/progressStores'
import { operationKinds } from '#/offline/queue/operationKinds'
import type { QueuedOperation } from '#/offline/queue/queuedChange'
import { cacheId } from '../dashboard/cacheId'

/** The screen on which the worker corrects what the server has refused. */
export function reviewOperation({ action, queueId }: QueuedOperation): void {
  const { family } = operationKinds[action]
  if (family === 'form')
    RouteStore.push('/form/failed/:dead_letter_queue_id', { dead_letter_queue_id: queueId })
  else if (family === 'timesheet') {
    // Of the three families only timesheets are tracked here.
    LegacyAnalytics.track('Failed Timesheet', 'New', 'Opened')
    RouteStore.push('/timesheet/failed/:dead_letter_queue_id', { dead_letter_queue_id: queueId })
  } else RouteStore.push('/digitaldocket/failed/:queueId', { queueId })
}

/** The worker gives up a record that exists on this device only. */
export async function discardRecord({ action, entityId }: QueuedOperation): Promise<void> {
  // Records have numeric ids and the operation has a string, so they are compared as strings. A
  // missing record gives "undefined" and doesn't match a numeric id.
  const isIt = (record: { id: number } | null | undefined) => String(record?.id) === entityId
  const { family } = operationKinds[action]
  if (family === 'form') {
    await FormProgressStore.remove(entityId)
    // The cache knows the result by its local-only id, not by the plain `entityId`.
    const id = cacheId('FormResult', makeLocalOnlyId(Number(entityId)))
    AppStore.graphClient?.cache.evict({ id })
    await updateOfflineList('formResults', (results) => results.filter((result) => !isIt(result)))
    // Allocations carry their own copies of the results, which would go on showing if only the
    // list above were filtered.
    await updateOfflineList('allocations', (allocations) =>
      allocations.map((allocation) => ({
        ...allocation,
        my_form_results: (allocation.my_form_results ?? []).filter((result) => !isIt(result)),
      })),
    )
  } else if (family === 'docket') {
    await DocketProgressStore.remove(entityId)
    await updateOfflineList('digitalDockets', (dockets) => dockets.filter((docket) => !isIt(docket)))
  } else if (family === 'timesheet') {
    DataStore.timesheets.delete(entityId)
    await updateOfflineList('timesheets', (timesheets) => timesheets.filter((one) => !isIt(one)))
    // The allocation stays, with `null` in place of its timesheet.
    await updateOfflineList('allocations', (allocations) =>
      allocations.map((one) => (isIt(one.timesheet) ? { ...one, timesheet: null } : one)),
    )
  }
}
