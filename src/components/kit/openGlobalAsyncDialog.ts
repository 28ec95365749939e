import { sessionVar } from '#/util/sessionVar'
import { DialogStatus } from './DialogStatus'
import type { StatusDialogProps } from './StatusDialog'

export type AsyncDialogDetails = Omit<StatusDialogProps, 'status'> & { status?: DialogStatus }

/** Holds functions: it lives in memory only and never enters the cache. */
export const globalAsyncDialogDetailsVar = sessionVar<AsyncDialogDetails | null>(null)

/** Shows that an operation runs. There is one such dialog for the whole app: a running one gives way. */
export function openGlobalAsyncDialog(details: AsyncDialogDetails): void {
  globalAsyncDialogDetailsVar({ ...details, status: DialogStatus.loading })
}

/** The dialog shows the success, then calls `onSuccess` by itself. */
export function setGlobalAsyncDialogSuccess(): void {
  change({ status: DialogStatus.success })
}

/** The dialog stays until the user has read the message. */
export function setGlobalAsyncDialogError(message?: string): void {
  change({ secondaryMessageError: message, status: DialogStatus.error })
}

/** Right after a result this closes the dialog before the result was seen. */
export function closeGlobalAsyncDialog(): void {
  change({ status: DialogStatus.idle })
}

function change(details: AsyncDialogDetails) {
  globalAsyncDialogDetailsVar({ ...globalAsyncDialogDetailsVar(), ...details })
}
