import { OfflineStore } from '#/offline/OfflineStore'
import { operationKinds, type OperationFamily } from '#/offline/queue/operationKinds'
import type { QueuedOperation } from '#/offline/queue/queuedChange'
import { recordFamilies } from '#/offline/queue/recordFamilies'
import { formResultMirror } from '../../../formResultMirror'
import { getFormResult, getTimesheet } from '../../reads'
import type { LegacyAllocation } from '../../records'
import { DataStore } from '../../stores/DataStore'
import { updateOfflineList } from './updateOfflineList'

type MaybeRecord = { id: number } | null | undefined

interface GivenUp {
  /** As the server has it: what the device holds of it is the worker's edit. */
  read?: (id: string) => Promise<{ id: number } | null>
  /** The shift for which the record was made, without it. */
  takenFrom?: (shift: LegacyAllocation, isIt: (record: MaybeRecord) => boolean) => LegacyAllocation
}

async function readForm(id: string) {
  const result = await getFormResult(id)
  if (result)
    await formResultMirror.updateCachedFormResult(
      result.in_progress ? 'createNewFormResultVersion' : 'editSubmittedFormResult',
      result,
    )
  return result
}

const families: Record<OperationFamily, GivenUp> = {
  form: {
    read: readForm,
    takenFrom: (shift, isIt) => ({
      ...shift,
      my_form_results: (shift.my_form_results ?? []).filter((result) => !isIt(result)),
    }),
  },
  docket: {},
  timesheet: {
    read: getTimesheet,
    takenFrom: (shift, isIt) => (isIt(shift.timesheet) ? { ...shift, timesheet: null } : shift),
  },
  allocation: {},
}

/** No list offers the record any longer. */
async function removeRecord({ action, entityId }: QueuedOperation): Promise<void> {
  const { list } = recordFamilies[operationKinds[action].family]
  await updateOfflineList(list, (rows) => rows.filter(({ id }) => String(id) !== entityId))
  DataStore[list].delete(entityId)
}

/** The worker gave up a record that exists on this device only: no list offers it any longer, and no shift names it. */
export async function forgetRecord(operation: QueuedOperation): Promise<void> {
  const { takenFrom } = families[operationKinds[operation.action].family]
  await removeRecord(operation)
  const isIt = (record: MaybeRecord) => String(record?.id) === operation.entityId
  if (takenFrom)
    await updateOfflineList('allocations', (shifts) => shifts.map((shift) => takenFrom(shift, isIt)))
}

/** The worker gave up an edit of a record that the server has: nothing of it may come back with the next one. */
export async function restoreRecord(operation: QueuedOperation): Promise<void> {
  const { family } = operationKinds[operation.action]
  const { read } = families[family]
  if (!read) return
  const { list, drafts } = recordFamilies[family]
  await drafts?.remove(operation.entityId)
  await removeRecord(operation)
  const record = OfflineStore.isOffline ? null : await read(operation.entityId)
  if (record) await updateOfflineList(list, (rows) => [record as never, ...rows])
}
