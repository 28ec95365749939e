import { isServerId } from '#/offline/isServerId'
import { OfflineStore } from '#/offline/OfflineStore'
import { operationsOf } from '#/offline/queue/lookups'
import {
  operationKinds,
  recordName,
  recordNameOf,
  type OperationFamily,
} from '#/offline/queue/operationKinds'
import type { QueuedOperation } from '#/offline/queue/queuedChange'
import { recordFamilies } from '#/offline/queue/recordFamilies'
import { stateOf } from '#/offline/queue/running'
import { formResultMirror } from '../../../formResultMirror'
import { tryReading } from '#/data/reading/reading'
import { getAllocation, getFormResult, getTimesheet } from '../../reads'
import type { LegacyAllocation } from '../../records'
import { DataStore } from '../../stores/DataStore'
import { PagedStore } from '../../stores/PagedStore'
import { unsentRecords } from './keepUnsent'
import { getOfflineList, updateOfflineList } from './updateOfflineList'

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

const lives = ['pending', 'syncing', 'failed']

/** The worker gave up what they have said of a shift: it is as the server has it, without the timesheet of their check-out. */
async function restoreShift(operation: QueuedOperation): Promise<void> {
  // A check-out that still waits needs its check-in.
  if (operationsOf(recordNameOf(operation)).some((change) => lives.includes(stateOf(change)))) return
  const id = Number(operation.entityId)
  const stored = (await getOfflineList('allocations'))?.find((shift) => shift.id === id)
  const made = stored?.timesheet?.id
  const isOwn = !!made && !isServerId(made) && !unsentRecords().has(recordName('timesheet', made))
  if (isOwn) {
    await updateOfflineList('timesheets', (rows) => rows.filter((timesheet) => timesheet.id !== made))
    DataStore.timesheets.delete(made)
  }
  const reading = OfflineStore.isOffline ? undefined : await tryReading(getAllocation.anew(id))
  const shift = reading?.success
    ? reading.data
    : stored && {
        ...stored,
        ...(operation.action === 'allocationCheckin' && { check_in_time: null, check_in_geolocation: null }),
        ...(isOwn && { check_out_time: null, check_out_geolocation: null, timesheet: null }),
      }
  await updateOfflineList('allocations', (rows) =>
    rows.flatMap((row) => (row.id === id ? (shift ?? []) : row)),
  )
  if (shift) DataStore.allocations.setData([shift])
  else DataStore.allocations.delete(id)
  PagedStore.allocations.clearPagedKeys()
}

/** The worker gave up an edit of a record that the server has: nothing of it may come back with the next one. */
export async function restoreRecord(operation: QueuedOperation): Promise<void> {
  const { family } = operationKinds[operation.action]
  if (family === 'allocation') return restoreShift(operation)
  const { read } = families[family]
  if (!read) return
  const { list, drafts } = recordFamilies[family]
  await drafts?.remove(operation.entityId)
  await removeRecord(operation)
  const record = OfflineStore.isOffline ? null : await read(operation.entityId)
  if (record) await updateOfflineList(list, (rows) => [record as never, ...rows])
}
