import type { EntityId } from './queryapi/stores/entityTypes'
import type { FormResultPayload } from './queryapi/writes/payloads'

export type FormResultCacheAction =
  'createFirstFormResult' | 'createNewFormResultVersion' | 'submitFormResult' | 'editSubmittedFormResult'

/**
 * The day's cards read form results from the dashboard cache, which knows nothing of the older APIs. Whoever keeps that
 * copy in step connects here.
 */
export interface FormResultMirror {
  updateCachedFormResult(action: FormResultCacheAction, formResult: FormResultPayload): Promise<void>
  /** A result made on the device has its id from the server. */
  setCachedFormResultDbId(localId: EntityId, serverId: EntityId): Promise<void>
}

export const formResultMirror: FormResultMirror = {
  updateCachedFormResult: async () => undefined,
  setCachedFormResultDbId: async () => undefined,
}

export function connectFormResultMirror(mirror: FormResultMirror): void {
  Object.assign(formResultMirror, mirror)
}
