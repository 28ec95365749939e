import { OfflineStore } from '#/offline/OfflineStore'
import { FormProgressStore } from '#/offline/progressStores'
import { operationKinds } from '#/offline/queue/operationKinds'
import type { QueuedOperation } from '#/offline/queue/queuedChange'
import { formResultMirror } from '../../../formResultMirror'
import { getFormResult, getTimesheet } from '../../reads'
import { DataStore } from '../../stores/DataStore'
import { updateOfflineList } from './updateOfflineList'

/** What the device holds of a record is the worker's edit. Without it the record is read from the server. */
async function readAnew<Name extends 'formResults' | 'timesheets', Row extends { id: number }>(
  name: Name,
  id: string,
  read: (id: string) => Promise<Row | null>,
): Promise<Row | null> {
  await updateOfflineList(name, (rows) => rows.filter((row) => String(row.id) !== id))
  DataStore[name].delete(id)
  const record = OfflineStore.isOffline ? null : await read(id)
  if (record) await updateOfflineList(name, (rows) => [record as never, ...rows])
  return record
}

/** The worker gave up an edit of a record that the server has: nothing of it may come back with the next one. */
export async function restoreRecord({ action, entityId }: QueuedOperation): Promise<void> {
  const { family } = operationKinds[action]
  if (family === 'timesheet') await readAnew('timesheets', entityId, getTimesheet)
  if (family !== 'form') return
  await FormProgressStore.remove(entityId)
  const result = await readAnew('formResults', entityId, getFormResult)
  if (result)
    await formResultMirror.updateCachedFormResult(
      result.in_progress ? 'createNewFormResultVersion' : 'editSubmittedFormResult',
      result,
    )
}
