import { sessionVar } from '#/util/sessionVar'
import type { DialogContentProps } from './DialogContent'

type GlobalDialogDetails = Omit<DialogContentProps, 'visible'> & { isOpen?: boolean }

/** Holds functions: it lives in memory only and never enters the cache. */
export const globalDialogDetailsVar = sessionVar<GlobalDialogDetails | null>(null)

/** Opens the app-wide confirmation dialog; one that is open gives way. */
export function openGlobalDialog(details: GlobalDialogDetails): void {
  globalDialogDetailsVar({ ...details, isOpen: true })
}

/** The texts stay until the dialog has left the screen. */
export function closeGlobalDialog(details: GlobalDialogDetails): void {
  globalDialogDetailsVar({ ...details, isOpen: false })
}

/** After the dialog has left the screen; one opened meanwhile stays. */
export function clearGlobalDialog(): void {
  if (!globalDialogDetailsVar()?.isOpen) globalDialogDetailsVar(null)
}
