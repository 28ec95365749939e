import { plainCopy } from '../plainCopy'
import { FormProgressStore } from '../progressStores'
import { storageService } from '../storageService'
import { isFormAction, operationKinds, recordNameOf } from './operationKinds'
import { Refused } from './outcome'
import type { OfflineAction, QueuedOperation } from './queuedChange'
import { queueHost, type QueueKind } from './queueHost'
import { canBeCorrected, familyOf } from './recordFamilies'

/** The record as it is now, for the screen on which the worker corrects it; null when it is gone. */
async function loadFailedPayload({ action, entityId }: QueuedOperation): Promise<unknown> {
  if (operationKinds[action].family === 'allocation') return {}
  if (action === 'inProgressFormUpdate') return plainCopy(FormProgressStore.get(entityId))
  const list = await storageService.getOfflineData(familyOf(action).list)
  return list?.find((entry) => String(entry.id) === entityId) ?? null
}

/** Of two changes that the server does not know yet, `later` comes to nothing: `earlier` sends the record as it then is. */
const covers: Partial<Record<OfflineAction, OfflineAction[]>> = {
  formUpdate: ['formCreate', 'formSubmit'],
  timesheetUpdate: ['timesheetCreate'],
}

/** `later` stands for these earlier ones as well. */
const replaces = (later: OfflineAction, earlier: OfflineAction): boolean =>
  (later === 'formSubmit' && isFormAction(earlier)) ||
  (later === 'inProgressFormUpdate' && earlier === 'formCreate') ||
  (later === 'allocationConfirm' && earlier === 'allocationDecline') ||
  (later === 'allocationDecline' && earlier === 'allocationConfirm')

export const restOperations: QueueKind<QueuedOperation> = {
  send: async (operation) => void (await queueHost.upload(operation)),
  async describeFailure(operation, error) {
    const failedPayload = await loadFailedPayload(operation)
    return {
      // A record that has left its list meanwhile must not take the copy with it.
      failedPayload: failedPayload ?? operation.failedPayload ?? null,
      errorMessages: error instanceof Refused ? error.messages : undefined,
    }
  },
  canBeReviewed: canBeCorrected,
  review: (operation) => queueHost.reviewOperation(operation),
  discard: (operation) => queueHost.discardRecord(operation),
  record: recordNameOf,
  precondition: () => undefined,
  join(earlier, later) {
    if (earlier.action === later.action || covers[later.action]?.includes(earlier.action)) return earlier
    if (!replaces(later.action, earlier.action)) return undefined
    return { ...later, createdOffline: later.createdOffline || earlier.createdOffline }
  },
}
