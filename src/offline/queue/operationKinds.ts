import { currentId } from '../adoptedIds'
import type { OfflineAction, QueuedOperation } from './queuedChange'

/** `recordFamilies` tells what each of them is. */
export type OperationFamily = 'form' | 'docket' | 'timesheet' | 'allocation'

interface OperationKind {
  /** Changes of one family and `entityId` are changes of one record. */
  family: OperationFamily
  /** The record comes into being by it. */
  creates?: boolean
}

export const operationKinds: Record<OfflineAction, OperationKind> = {
  formCreate: { family: 'form', creates: true },
  formUpdate: { family: 'form' },
  formSubmit: { family: 'form' },
  inProgressFormUpdate: { family: 'form' },
  docketCreate: { family: 'docket', creates: true },
  timesheetCreate: { family: 'timesheet', creates: true },
  timesheetUpdate: { family: 'timesheet' },
  allocationConfirm: { family: 'allocation' },
  allocationDecline: { family: 'allocation' },
  allocationCheckin: { family: 'allocation' },
  allocationCheckout: { family: 'allocation' },
}

export const isFormAction = (action: OfflineAction): boolean => operationKinds[action].family === 'form'

/** How the queue calls a record of which changes wait, whether it goes by its first id yet or by the server's. */
export type RecordName = `${OperationFamily}:${string}`

export const recordName = (family: OperationFamily, id: number | string | undefined): RecordName =>
  `${family}:${currentId(String(id))}`

export const recordNameOf = ({
  action,
  entityId,
}: Pick<QueuedOperation, 'action' | 'entityId'>): RecordName =>
  recordName(operationKinds[action].family, entityId)
