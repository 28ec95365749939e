import { DocketProgressStore, FormProgressStore } from '../progressStores'
import type { SavedItemsStore } from '../SavedItemsStore'
import { operationsOf } from './lookups'
import { operationKinds, recordNameOf, type OperationFamily } from './operationKinds'
import type { OfflineAction, QueuedOperation } from './queuedChange'
import { contextOf } from './running'

interface RecordFamily {
  /** What the worker calls such a record. */
  name: string
  /** Where the records lie that the worker has handed in, and those of the server's. */
  list: string
  /** Where they lie while the worker writes them. */
  drafts?: SavedItemsStore
  /** Where the worker corrects one that the server refused. */
  repairScreen: string
}

/** The kinds of record that the queued REST operations are about. */
export const recordFamilies = {
  form: {
    name: 'Form',
    list: 'formResults',
    drafts: FormProgressStore,
    repairScreen: '/form/failed/:dead_letter_queue_id',
  },
  docket: {
    name: 'Docket',
    list: 'digitalDockets',
    drafts: DocketProgressStore,
    repairScreen: '/digitaldocket/failed/:queueId',
  },
  timesheet: {
    name: 'Timesheet',
    list: 'timesheets',
    drafts: undefined,
    repairScreen: '/timesheet/failed/:dead_letter_queue_id',
  },
  allocation: {
    name: 'Allocation',
    list: 'allocations',
    drafts: undefined,
    // The hours that were worked there.
    repairScreen: '/timesheet/failed/:dead_letter_queue_id',
  },
} as const satisfies Record<OperationFamily, RecordFamily>

export const familyOf = (action: OfflineAction) => recordFamilies[operationKinds[action].family]

/** There is something to correct in it: of a shift the hours, once its check-out waits as well. Else it can only be sent again. */
export const canBeCorrected = (change: QueuedOperation): boolean =>
  operationKinds[change.action].family !== 'allocation' ||
  operationsOf(recordNameOf(change)).some((other) => contextOf(other).action === 'allocationCheckout')
