import type { Uploader } from '#/offline/queue/queueHost'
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
import { syncForm, syncFormUpdate } from './forms'
import { syncTimesheetCreate, syncTimesheetUpdate } from './timesheets'

/** Sends a change unless the server has it: the app was closed before all copies of the record had their new id. */
const once =
  (send: Uploader): Uploader =>
  async (operation) => {
    const adoption = await adoptionOf(operation)
    await (adoption ? adopt(adoption) : send(operation))
  }

/** The same for a record of which the server may have a part only: what is missing follows under the new id. */
const onward =
  (send: Uploader): Uploader =>
  async (operation) => {
    const adoption = await adoptionOf(operation)
    if (adoption) await adopt(adoption)
    await send(adoption ? { ...operation, entityId: String(adoption.newId) } : operation)
  }

/** How each kind of queued change reaches the command and query APIs. */
export const uploaderTable: Record<OfflineAction, Uploader> = {
  formCreate: onward(syncForm),
  formUpdate: syncFormUpdate,
  formSubmit: onward(syncForm),
  inProgressFormUpdate: onward(syncForm),
  docketCreate: once(syncDocketCreate),
  timesheetCreate: once(syncTimesheetCreate),
  timesheetUpdate: syncTimesheetUpdate,
  allocationConfirm: syncAllocationConfirm,
  allocationDecline: syncAllocationDecline,
  allocationCheckin: syncAllocationCheckin,
  allocationCheckout: once(syncAllocationCheckout),
}
