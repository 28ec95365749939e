import { operationKinds } from '#/offline/queue/operationKinds'
import type { QueuedOperation } from '#/offline/queue/queuedChange'
import { updateOfflineList } from './updateOfflineList'

/** The worker gave up a record that exists on this device only: no list offers it any longer, and no shift names it. */
export async function forgetRecord({ action, entityId }: QueuedOperation): Promise<void> {
  const isIt = (record: { id: number } | null | undefined) => String(record?.id) === entityId
  const without = <Row extends { id: number }>(rows: Row[] = []) => rows.filter((row) => !isIt(row))
  switch (operationKinds[action].family) {
    case 'form':
      await updateOfflineList('formResults', without)
      return updateOfflineList('allocations', (allocations) =>
        allocations.map((one) => ({ ...one, my_form_results: without(one.my_form_results) })),
      )
    case 'docket':
      return updateOfflineList('digitalDockets', without)
    case 'timesheet':
      await updateOfflineList('timesheets', without)
      return updateOfflineList('allocations', (allocations) =>
        allocations.map((one) => (isIt(one.timesheet) ? { ...one, timesheet: null } : one)),
      )
  }
}
