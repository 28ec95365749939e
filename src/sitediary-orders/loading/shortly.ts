import { OfflineStore } from '#/offline/OfflineStore'
import { inTime } from '#/util/wait'

export const PATIENCE_MS = 2000

/**
 * For what a diary on the device can do without: nobody waits long for it, and nobody asks without a connection. Undefined
 * when it didn't come in time.
 */
export function shortly<Result>(ask: () => Promise<Result>): Promise<Result | undefined> {
  if (!OfflineStore.isConnectedToInternet) return Promise.resolve(undefined)
  return inTime(ask(), PATIENCE_MS)
}
