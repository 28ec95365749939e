import type { Uploader } from '#/offline/queue/operationKinds'
import type { OfflineAction } from '#/offline/queue/queuedChange'
import {
  syncAllocationCheckin,
  syncAllocationCheckout,
  syncAllocationConfirm,
  syncAllocationDecline,
} from './allocations'
import { syncDocketCreate } from './dockets'
import { syncFormCreate, syncFormSubmit, syncFormUpdate, syncInProgressFormUpdate } from './forms'
import { syncTimesheetCreate, syncTimesheetUpdate } from './timesheets'

/** How each kind of queued change reaches the command and query APIs. */
export const uploaders: Record<OfflineAction, Uploader> = {
  formCreate: syncFormCreate,
  formUpdate: syncFormUpdate,
  formSubmit: syncFormSubmit,
  inProgressFormUpdate: syncInProgressFormUpdate,
  docketCreate: syncDocketCreate,
  timesheetCreate: syncTimesheetCreate,
  timesheetUpdate: syncTimesheetUpdate,
  allocationConfirm: syncAllocationConfirm,
  allocationDecline: syncAllocationDecline,
  allocationCheckin: syncAllocationCheckin,
  allocationCheckout: syncAllocationCheckout,
}
