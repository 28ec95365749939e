/**
 * What this folder needs from the layers above it. The app's root hands it in once, with `connectOffline`;
 * until then errors go to the console and the rest does nothing.
 */
export interface OfflineHost {
  logError(error: Error, context: Record<string, unknown>): void
  /** Loads the reference lists anew; completes when all have ended. */
  refreshOfflineCaches(): Promise<void>
  /** The connection was lost. */
  wentOffline(): void
  /**
   * The device would not take what the worker has just made. `isOnlyHere`: it is not on its way to the server either.
   */
  notKept(isOnlyHere: boolean): void
  /** The device is full. Done when what lies there and can be fetched again has become less. */
  makeRoom(): Promise<void>
  /** The app was updated; the keys of the texts that tell the user what is new. */
  showWhatsNew(messageKeys: string[]): void
}

export const host: OfflineHost = {
  logError: (error, context) => console.error(error, context),
  refreshOfflineCaches: async () => undefined,
  wentOffline: () => undefined,
  notKept: () => undefined,
  makeRoom: async () => undefined,
  showWhatsNew: () => undefined,
}

export function connectOffline(given: Partial<OfflineHost>): void {
  Object.assign(host, given)
}
