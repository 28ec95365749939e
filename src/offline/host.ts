/**
 * What this room needs from those above it, handed in whole by `src/app/connectRooms.ts`. A test that needs none of it does
 * without: errors go to the console, and the rest does nothing.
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

export function connectOffline(given: OfflineHost): void {
  Object.assign(host, given)
}
