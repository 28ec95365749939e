import type { Uploader } from '#/offline/queue/operationKinds'
import type { OfflineAction } from '#/offline/queue/queuedChange'
import { adoptionOf } from '../adoptions'
import { adopt } from '../adoptServerId'
import {
  syncAllocationCheckin,
  syncAllocationCheckout,
  syncAllocationConfirm,
  syncAllocationDecline,
} from './allocations'
import { syncDocketCreate } from './dockets'
import { syncFormCreate, syncFormSubmit, syncFormUpdate, syncInProgressFormUpdate } from './forms'
import { syncTimesheetCreate, syncTimesheetUpdate } from './timesheets'

/** Sends a change unless the server has it: the app was closed before all copies of the record had their new id. */
const once =
  (send: Uploader): Uploader =>
  async (operation) => {
    const adoption = await adoptionOf(operation)
    await (adoption ? adopt(adoption) : send(operation))
  }

/** How each kind of queued change reaches the command and query APIs. */
export const uploaders: Record<OfflineAction, Uploader> = {
  formCreate: once(syncFormCreate),
  formUpdate: syncFormUpdate,
  formSubmit: once(syncFormSubmit),
  inProgressFormUpdate: once(syncInProgressFormUpdate),
  docketCreate: once(syncDocketCreate),
  timesheetCreate: once(syncTimesheetCreate),
  timesheetUpdate: syncTimesheetUpdate,
  allocationConfirm: syncAllocationConfirm,
  allocationDecline: syncAllocationDecline,
  allocationCheckin: syncAllocationCheckin,
  allocationCheckout: once(syncAllocationCheckout),
}
