import { SnackBarStore } from '#/state/stores/SnackBarStore'
import { t } from '#/foundation/texts/translator'
import { OfflineStore } from '#/offline/OfflineStore'

/** The user's unsent work is on its way: what would end the session has to wait. Tells them so. */
export function isRefusedWhileSyncing(message: string): boolean {
  if (OfflineStore.isSyncing) SnackBarStore.open({ isOpen: true, message: t(message) })
  return OfflineStore.isSyncing
}
