import type { OfflineAction } from './queuedChange'

export interface NewOfflineAction {
  action: OfflineAction
  entityId: string | number
  /** Translated: what the list of failed changes will call it. */
  title: string
}

/** Hands a write that lies on the device to the queue; it is sent at once when there is a connection. */
export function queueOfflineAction(_change: NewOfflineAction): void {
  throw new Error('Not wired yet')
}
