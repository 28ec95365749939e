import { SnackBarStore } from '#/state/stores/SnackBarStore'
import { t } from '#/foundation/texts/translator'
import { OfflineStore } from '#/offline/OfflineStore'

/** A server that takes longer holds nobody here: what it has not taken waits on the device. */
const PATIENCE_MS = 15_000

/** The user's unsent work is on its way: what would end the session has to wait. Tells them so. */
export function isRefusedWhileSyncing(message: string, patience = PATIENCE_MS): boolean {
  const { isSyncing, syncingSince } = OfflineStore
  const isRefused = isSyncing && performance.now() - syncingSince < patience
  if (isRefused) SnackBarStore.open({ isOpen: true, message: t(message) })
  return isRefused
}
